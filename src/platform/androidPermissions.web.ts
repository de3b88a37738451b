import type { AndroidPermission, PermissionRationale } from './androidPermissions';

/** The browser asks by itself when in need. */
export async function hasPermission(_name: AndroidPermission): Promise<boolean> {
  return true;
}

export async function askPermissions(
  _names: AndroidPermission[],
  _rationale?: PermissionRationale,
): Promise<boolean> {
  return true;
}
