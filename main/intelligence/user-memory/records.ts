import type { UserPreferences, UserProfile } from '#bridge/records/memory.ts';
import { readMemoryRow, upsertMemoryRow } from '../../storage/tables/user-memory.ts';
import { db } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';

/** The profile and the preferences: one row of `user_memory` each. */
type Row = 'profile' | 'preferences';
type Fields = Record<string, unknown>;

function read(key: Row): Fields {
  try {
    const stored: unknown = JSON.parse((db && readMemoryRow(db, key)) ?? '{}');
    return typeof stored === 'object' && stored !== null ? { ...stored } : {};
  } catch {
    return {};
  }
}

function write(key: Row, fields: Fields): void {
  if (db) upsertMemoryRow(db, key, JSON.stringify(fields));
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
  mainPage.send('memory:profileUpdated', profile);
  return profile;
}

/** Here an empty value is a choice and stays. */
export function updatePreferences(partial: Fields): UserPreferences {
  const preferences: UserPreferences = { ...read('preferences'), ...partial };
  write('preferences', preferences);
  // The bridge offers no listener for it, so it has no row to be typed from.
  mainPage.window?.send('memory:preferencesUpdated', preferences);
  return preferences;
}
