/*
 * Joins the billing, sales and scout routes into one flat list.
 */
import { billingRoutes } from './billing.ts';
import { salesRoutes } from './sales.ts';
import { scoutRoutes } from './scout.ts';

export const commerceRoutes = [...billingRoutes, ...salesRoutes, ...scoutRoutes];
