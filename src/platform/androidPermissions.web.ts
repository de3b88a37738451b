import type { AndroidPermission, PermissionRationale } from './androidPermissions';

/** Always true: browsers ask the user themselves when a permission is needed. */
export async function hasPermission(_name: AndroidPermission): Promise<boolean> {
  return true;
}

export async function askPermissions(
  _names: AndroidPermission[],
  _rationale?: PermissionRationale,
): Promise<boolean> {
  return true;
}
