import { PermissionsAndroid, Platform, type Rationale } from 'react-native';

export type AndroidPermission =
  | 'CALL_PHONE'
  | 'CAMERA'
  | 'READ_PHONE_STATE'
  | 'RECORD_AUDIO'
  | 'WRITE_EXTERNAL_STORAGE';

/**
 * The app's explanation, shown before the system's dialog if the user has refused the permission
 * before.
 */
export type PermissionRationale = Rationale;

/** Whether the app has a permission. Always true on iOS, which asks the user when it is needed. */
export async function hasPermission(name: AndroidPermission): Promise<boolean> {
  if (Platform.OS !== 'android') return true;
  return PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS[name]);
}

export async function askPermissions(
  names: AndroidPermission[],
  rationale?: PermissionRationale,
): Promise<boolean> {
  if (Platform.OS !== 'android') return true;
  for (const name of names) {
    const result = await PermissionsAndroid.request(
      PermissionsAndroid.PERMISSIONS[name],
      rationale,
    );
    if (result !== PermissionsAndroid.RESULTS.GRANTED) return false;
  }
  return true;
}
