import type { UserPreferences, UserProfile } from '#bridge/records/memory.ts';
import type { UserMemoryRow } from '../../storage/tables/user-memory.ts';
import { db, page } from './state.ts';

/** The profile and the preferences: one row of `user_memory` each. */
type Row = 'profile' | 'preferences';
type Fields = Record<string, unknown>;

function read(key: Row): Fields {
  try {
    const row = db
      ?.prepare<Pick<UserMemoryRow, 'data_json'>>('SELECT data_json FROM user_memory WHERE key = ?')
      .get(key);
    const stored: unknown = row && JSON.parse(row.data_json);
    return typeof stored === 'object' && stored !== null ? { ...stored } : {};
  } catch {
    return {};
  }
}

function write(key: Row, fields: Fields): void {
  db?.prepare(
    `INSERT OR REPLACE INTO user_memory (key, data_json, updated_at) VALUES (?, ?, datetime('now'))`,
  ).run(key, JSON.stringify(fields));
}

export const getProfile = (): UserProfile => read('profile');
export const getPreferences = (): UserPreferences => read('preferences');

/** An empty value takes its key out of the profile. */
export function updateProfile(partial: Fields): UserProfile {
  const merged = { ...read('profile'), ...partial };
  const profile: UserProfile = Object.fromEntries(
    Object.entries(merged).filter(([, value]) => (value ?? '') !== ''),
  );
  write('profile', profile);
  page.send('memory:profileUpdated', profile);
  return profile;
}

/** Here an empty value is a choice and stays. */
export function updatePreferences(partial: Fields): UserPreferences {
  const preferences: UserPreferences = { ...read('preferences'), ...partial };
  write('preferences', preferences);
  page.send('memory:preferencesUpdated', preferences);
  return preferences;
}
