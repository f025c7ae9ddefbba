/** Laying out more than this at once would be felt. */
const PIECE = 10_000;
const LINES = 200;

const hasPieces = (text: string): boolean =>
  text.length > PIECE || text.split('\n', LINES + 1).length > LINES;

/** Cut where lines end; only a line that no screen can hold is cut itself. */
function* piecesOf(text: string): Generator<string> {
  for (let start = 0, end = 0; start < text.length; start = end) {
    for (let line = 0; line < LINES && end - start < PIECE && end < text.length; line += 1) {
      const lineEnd = text.indexOf('\n', end) + 1 || text.length;
      end = Math.min(lineEnd, start + PIECE);
    }
    yield text.slice(start, end);
  }
}

/** A text as it was written, where it isn't drawn as Markdown. */
export const PlainText = ({ text }: { text: string }) => (
  <div className="prose wrap-anywhere whitespace-pre-wrap">
    {hasPieces(text)
      ? Array.from(piecesOf(text), (piece, index) => (
          <div
            key={index}
            className="m-0! [contain-intrinsic-block-size:auto_4800px] [content-visibility:auto]"
          >
            {piece}
          </div>
        ))
      : text}
  </div>
);
