const ADDRESS = /^[^@\s]+@[^@\s]+\.[^@\s]+/;
/** Without quotes and percent signs: some mail programs read switches or further fields out of those. */
const RECIPIENT = /^[\p{L}\p{N}_.+'-]+@[\p{L}\p{N}-]+(\.[\p{L}\p{N}-]+)+$/u;

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // Written plainly, as in "税率 6%".
    return text;
  }
}

const encoded = (text: string): string =>
  encodeURIComponent(text.replaceAll(/\p{Surrogate}/gu, ''));

interface MailDraft {
  recipients: string[];
  /** With these recipients, the subject and the body only: no attachment, no hidden recipient. */
  address: string;
}

/** The draft that a mail address stands for, with or without `mailto:`; nothing where it is none. */
export function mailDraft(target: string): MailDraft | undefined {
  const text = target.replace(/^mailto:/, '');
  if (!ADDRESS.test(text)) return undefined;
  const [to = '', ...query] = text.split('?');
  const recipients = decoded(to)
    .split(/[,;]/)
    .map((recipient) => recipient.trim().replace(/\s.*/s, ''))
    .filter(Boolean);
  if (recipients.length === 0 || !recipients.every((one) => RECIPIENT.test(one))) return undefined;
  const fields = query
    .join('?')
    .split('&')
    .flatMap((field) => {
      const [, name = '', value = ''] = /^(subject|body)=(.*)$/is.exec(field) ?? [];
      if (!name) return [];
      const key = name.toLowerCase();
      return `${key}=${encoded(decoded(value).replaceAll(/\r\n?|\n/g, key === 'body' ? '\r\n' : ' '))}`;
    });
  const address = `mailto:${recipients.join(',')}${fields.length > 0 ? '?' : ''}${fields.join('&')}`;
  return { recipients, address };
}
