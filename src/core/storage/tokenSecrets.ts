import { secureStorage } from '@/platform/secureStorage';
import type { TokenRecord } from './tokenStore';

const itemOf = (id: TokenRecord['id']) => `USER_TOKEN.${String(id).replace(/[^\w.-]/g, '_')}`;

export const hasPlainSecrets = (token: TokenRecord) =>
  secureStorage !== null && ('access_token' in token || 'refresh_token' in token);

/** Moves a record's secrets into the device's protected storage, where there is one. */
export const hideSecrets = async (token: TokenRecord): Promise<TokenRecord> => {
  if (!secureStorage || !hasPlainSecrets(token)) return token;
  const { access_token, refresh_token, ...rest } = token;
  await secureStorage.setItem(itemOf(token.id), JSON.stringify({ access_token, refresh_token }));
  return rest;
};

/** What can't be read any more counts as lost, and not as out of reach for the moment. */
const secretsIn = (text: string | null | undefined): Partial<TokenRecord> => {
  try {
    return JSON.parse(text || '{}');
  } catch {
    return {};
  }
};

export const revealSecrets = async (token: TokenRecord): Promise<TokenRecord> => ({
  ...secretsIn(await secureStorage?.getItem(itemOf(token.id))),
  ...token,
});

export const forgetSecrets = async (id: TokenRecord['id']) => secureStorage?.removeItem(itemOf(id));
