import { Reply } from '../http/routes.ts';
import { styles } from './styles.ts';

/** Text that is markup already. */
class Html {
  constructor(readonly text: string) {}
}

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

type Value = string | Html | false | undefined | Value[];

const write = (value: Value): string => {
  if (value instanceof Html) return value.text;
  if (Array.isArray(value)) return value.map(write).join('');
  if (!value) return '';
  return value.replace(/[&<>"]/g, (letter) => ESCAPES[letter]!);
};

/** Markup whose values are escaped, other markup aside. */
export const html = (parts: TemplateStringsArray, ...values: Value[]): Html =>
  new Html(parts.map((part, i) => part + write(values[i])).join(''));

/** A whole page in the look of the program. */
export function page(title: string, body: Html, head: Html = html``): Reply {
  const { text } = html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>${title} · Kiv Zidever</title>
      <style>${new Html(styles)}</style>
      ${head}
      <main>
        ${body}
        <p class="foot">这是本机的演示服务，不连接互联网。</p>
      </main>
     `;
  return new Reply(200, text, { 'Content-Type': 'text/html; charset=utf-8' });
}
