const NAMED_AT_MOST = 10;

export const listed = (names: string[], unit: string): string =>
  names.length > NAMED_AT_MOST
    ? `${names.slice(0, NAMED_AT_MOST).join('、')}等 ${names.length} ${unit}`
    : names.join('、');
