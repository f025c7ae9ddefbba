/** A part of a text that is known, and where it ends. */
export interface Piece<Token> {
  token: Token;
  end: number;
}

/** A text in pieces, with as few signs left unknown as can be, and then in as few pieces. Unknown ones have no token. */
export function split<Token>(
  text: string,
  piecesAt: (at: number) => readonly Piece<Token>[],
): { token?: Token; signs: string }[] {
  const costs = [0];
  const best: (Piece<Token> | undefined)[] = [];
  const PIECE = 1 / (text.length + 1);
  for (let at = text.length - 1; at >= 0; at -= 1) {
    // Costs are kept from the end on.
    const costFrom = (end: number): number => costs[text.length - end]!;
    let cost = costFrom(at + 1) + 1;
    for (const piece of piecesAt(at)) {
      const whole = costFrom(piece.end) + PIECE;
      if (whole < cost) [cost, best[at]] = [whole, piece];
    }
    costs.push(cost);
  }
  const parts: { token?: Token; signs: string }[] = [];
  for (let at = 0; at < text.length;) {
    const piece = best[at];
    const end = piece?.end ?? at + 1;
    const signs = text.slice(at, end);
    const last = parts.at(-1);
    if (piece) parts.push({ token: piece.token, signs });
    else if (last && !last.token) last.signs += signs;
    else parts.push({ signs });
    at = end;
  }
  return parts;
}
