/** Data nested so deep that no function can go through it; the browser and Node say so in English. */
export const isTooDeep = (error: unknown): boolean =>
  error instanceof RangeError && error.message.includes('call stack');

export const TOO_DEEP = '内容的嵌套层级过多，无法处理，请简化后再试';
