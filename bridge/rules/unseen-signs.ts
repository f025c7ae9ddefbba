/** What shows nothing or turns the direction of a text: with it, one name or label could pass for another. */
export const UNSEEN_SIGNS =
  /[\p{Cc}\p{Cf}\p{Cs}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}\u2800]/gu;

/** Many letters of other scripts look like ours: a host with such letters is shown as the network writes it. */
export const hasForeignLetters = (host: string): boolean =>
  /[^\p{ASCII}\p{Script=Han}]/u.test(host);
