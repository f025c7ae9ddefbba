import type { UpdateClient } from '../platform.ts';
import { updateClient, type UpdateSettings } from './client.ts';
import { noUpdates } from './no-updates.ts';

/** What a release is built with. */
export type ReleaseSettings = Partial<UpdateSettings>;

/** The environment can name another feed, but never another key than the one the release was built with. */
export function updates(release: ReleaseSettings = {}): UpdateClient {
  const { KIV_UPDATE_FEED, KIV_UPDATE_KEY } = process.env;
  const feed = KIV_UPDATE_FEED || release.feed;
  if (!feed) return noUpdates;
  return updateClient({ ...release, feed, key: release.key ?? KIV_UPDATE_KEY });
}
