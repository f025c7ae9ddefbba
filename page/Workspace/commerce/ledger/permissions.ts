import * as z from 'zod/mini';
import { catch as orElse } from 'zod/mini';
import { storedRecord } from '#page/files/stored-record.ts';
import { brandRbacRoles, type BrandPermission, type BrandRole } from './roles.ts';

// Roles tidy the screen of one computer, and everybody may change them: they protect nothing.

const schema = z.looseObject({
  currentRole: orElse(z.string(), 'owner'),
  assignedBrandIds: orElse(z.array(z.string()), []),
  userName: orElse(z.string(), '管理员'),
});

export type RbacConfig = z.infer<typeof schema>;

export const { read: loadRbacConfig, write: saveRbacConfig } = storedRecord<RbacConfig>({
  key: 'kiv-rbac-config',
  name: '角色设置',
  schema,
  fallback: () => schema.parse({}),
});

export const currentBrandRole = (config = loadRbacConfig()): BrandRole =>
  brandRbacRoles.find(({ id }) => id === config.currentRole) ?? brandRbacRoles[0];

export const hasBrandPermission = (permission: BrandPermission): boolean =>
  currentBrandRole().permissions.includes(permission);

/** For a long list, load the configuration once and hand it in. */
export const canAccessBrand = (brandId: string, config = loadRbacConfig()): boolean =>
  currentBrandRole(config).brandScope === 'all' || config.assignedBrandIds.includes(brandId);
