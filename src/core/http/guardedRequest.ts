import { get } from '@/i18n';
import { isConnected } from '@/platform/network';
import { authHeaders } from './authHeaders';
import { addressOf, client } from './backend';
import { ApiEndpoints } from './endpoints';
import { inSession } from './expiredSession';
import { Router } from '../router';
import { readable, refusal } from './serviceError';
import { TokenStore } from '../storage';

type MaintenanceState = { fully_closed: boolean; read_only: boolean };

export const checkNetworkStatus = () => isConnected().catch(() => false);

const isOn = (setting: unknown) => (typeof setting === 'string' ? setting === '1' : !!setting);

export const maintenanceState = async (
  headers: Record<string, string>,
): Promise<MaintenanceState> => {
  const { data } = await client.get(addressOf(ApiEndpoints.maintenanceSettings), { headers });
  // What can't be read doesn't say that there is no maintenance.
  if (typeof data?.data !== 'object') throw refusal(get('SOMETHING_WENT_WRONG'));
  const setting = data.data?.settings?.[0];
  if (!setting) return { fully_closed: false, read_only: false };
  if (!setting.value?.mobile_app) throw refusal(get('SOMETHING_WENT_WRONG'));
  const { fully_closed, read_only } = setting.value.mobile_app;
  return { fully_closed: isOn(fully_closed), read_only: isOn(read_only) };
};

const refuseInMaintenance = ({ fully_closed, read_only }: MaintenanceState) => {
  if (fully_closed) Router.open('underMaintenance');
  if (fully_closed || read_only)
    throw refusal(`${get('UNDERMAINTENANCE_MSG')}. \n${get('UNDERMAINTENANCE_SUB_MSG')}`);
};

/** Sends what changes something or moves a file: only online, outside maintenance, while signed in. */
export const guarded = async <Result>(
  send: () => Promise<Result>,
  callersHeaders: Record<string, string> = {},
): Promise<Result> => {
  if (!(await checkNetworkStatus())) throw refusal(get('INTERNET_PROBLEM_ACCEPT_BOOKING'));
  const token = readable(await TokenStore.getUserToken());
  // Before anyone is signed in, the caller brings an authorisation of its own.
  const { Authorization } = callersHeaders;
  const headers = { Authorization, ...(await authHeaders(token)) };
  return inSession(token.access_token, async () => {
    refuseInMaintenance(await maintenanceState(headers));
    return send();
  });
};
