import { isRecord, isText } from '../../support/values/checked.ts';

/** Every result names the kind of its action, also when the action was refused unread. */
export const kindOf = (action: unknown): string =>
  isRecord(action) && isText(action['type']) ? action['type'] : '';
