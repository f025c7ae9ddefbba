import { randomUUID } from 'node:crypto';
import { HttpError } from '../http/routes.ts';
import type { Account } from './account.ts';
import type { Service } from './service.ts';

/** Whose records are meant; every signed-in request is one. */
export interface Owner {
  service: Service;
  account: Account;
}

const names = new Set<string>();

function reserve(name: string): void {
  if (names.has(name)) throw new Error(`Records declared twice: ${name}`);
  names.add(name);
}

/** Plain JSON data of which each account has its own, made by `seed` at first use. Change it in place. */
export function accountData<T extends object>(
  name: string,
  seed: (account: Account) => T,
): (owner: Owner) => T {
  reserve(name);
  return ({ service, account }) =>
    (service.store.of<T>(name)[account.id] ??= structuredClone(seed(account)));
}

/** Values by key for each account, empty at first. Any text is safe as a key. */
export function accountMap<T>(name: string): (owner: Owner) => Record<string, T> {
  reserve(name);
  return ({ service, account }) => service.store.of<T>(`${name}:${account.id}`);
}

/** What an `accountMap` holds for each of the accounts. */
export const accountsOf = <T>(service: Service, name: string): Record<string, T>[] =>
  service.store
    .names()
    .filter((one) => one.startsWith(`${name}:`))
    .map((one) => service.store.of<T>(one));

export interface Records<T> {
  /** The list itself, latest addition first. */
  all: T[];
  /** The record itself, or status 404. */
  get(id: string): T;
  add(record: T): T;
  remove(id: string): void;
}

/** A list of records for each account. `key` is the field that holds the id; `missing` the text of the 404. */
export function accountRecords<T extends object>(
  name: string,
  options: { key: keyof T; missing: string; seed?: (account: Account) => T[] },
): (owner: Owner) => Records<T> {
  const listOf = accountData<T[]>(name, options.seed ?? (() => []));
  return (owner) => {
    const all = listOf(owner);
    const get = (id: string) => {
      const found = all.find((record) => String(record[options.key]) === id);
      if (!found) throw new HttpError(404, options.missing);
      return found;
    };
    return {
      all,
      get,
      add(record) {
        all.unshift(record);
        return record;
      },
      remove: (id) => void all.splice(all.indexOf(get(id)), 1),
    };
  };
}

export const newId = (prefix: string) => `${prefix}_${randomUUID().slice(0, 8)}`;

/** A time for seed data, as the protocol writes it; negative for the future. */
export const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3600_000).toISOString();

/** Hours since it was last that time of day here, on that day of the week if one is given (0 for Sunday). */
export function hoursSince(hour: number, weekday?: number): number {
  const last = new Date();
  last.setHours(hour, 0, 0, 0);
  if (last.getTime() > Date.now()) last.setDate(last.getDate() - 1);
  if (weekday !== undefined) last.setDate(last.getDate() - ((last.getDay() - weekday + 7) % 7));
  return (Date.now() - last.getTime()) / 3600_000;
}
