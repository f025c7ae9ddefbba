/** What shows nothing or turns the direction of a text: with it, one name or label could pass for another. */
export const UNSEEN_SIGNS =
  /[\p{Cc}\p{Cf}\p{Cs}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}\u2800]/gu;
