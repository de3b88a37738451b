/*
 * Reads from the server whether it is closed or read-only, and stops changes if it is.
 * `sendGuarded` passes the flags from `fetchMaintenanceState` to `throwInMaintenance` before it
 * sends anything.
 */
import { get } from '@/i18n';
import { Router } from '../router';
import { isFlagOn } from '../serverValues';
import { apiUrl } from './api';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import { userError } from './serviceError';

type MaintenanceState = { fully_closed: boolean; read_only: boolean };

export const fetchMaintenanceState = async (
  headers: Record<string, string>,
): Promise<MaintenanceState> => {
  const { data } = await client.get(apiUrl(ApiEndpoints.maintenanceSettings), { headers });
  // Treat an unreadable response as an error: the server may be under maintenance.
  if (typeof data?.data !== 'object') throw userError(get('SOMETHING_WENT_WRONG'));
  const setting = data.data?.settings?.[0];
  // No entry means no maintenance, whereas an entry without `mobile_app` is an error below.
  if (!setting) return { fully_closed: false, read_only: false };
  if (!setting.value?.mobile_app) throw userError(get('SOMETHING_WENT_WRONG'));
  const { fully_closed, read_only } = setting.value.mobile_app;
  return { fully_closed: isFlagOn(fully_closed), read_only: isFlagOn(read_only) };
};

export const throwInMaintenance = ({ fully_closed, read_only }: MaintenanceState) => {
  // Must precede the throw, which would skip it. A read-only server gives just the error, without
  // this screen.
  if (fully_closed) Router.open('underMaintenance');
  if (fully_closed || read_only)
    throw userError(`${get('UNDERMAINTENANCE_MSG')}. \n${get('UNDERMAINTENANCE_SUB_MSG')}`);
};
