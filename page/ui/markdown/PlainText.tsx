/** A text as it was written, where it isn't drawn as Markdown. */
export const PlainText = ({ text }: { text: string }) => (
  <div className="prose wrap-anywhere whitespace-pre-wrap">{text}</div>
);
