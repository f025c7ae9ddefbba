/** Chinese characters are twice as wide as others. */
export const widthOf = (text: string): number =>
  text.length + (text.match(/[^\0-ÿ]/g)?.length ?? 0);
