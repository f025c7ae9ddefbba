/** A text's start, short enough to be quoted. Never ends inside a number, which would become another one, or a word. */
export function beginningOf(text: string, most: number): string {
  if (text.length <= most) return text;
  const kept = text.slice(0, most);
  const breaksOff = /^(?:[\w.,%％]|\s?[万亿千百元])/.test(text.slice(most));
  const whole = breaksOff ? kept.replace(/[A-Z]*[-¥￥$]*[\w.,]+$/, '') : kept;
  return `${(whole || kept).replace(/[\ud800-\udbff]$/, '')}…`;
}
