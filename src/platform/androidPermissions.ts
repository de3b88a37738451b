import { PermissionsAndroid, Platform, type Rationale } from 'react-native';

export type AndroidPermission =
  | 'CALL_PHONE'
  | 'CAMERA'
  | 'READ_PHONE_STATE'
  | 'RECORD_AUDIO'
  | 'WRITE_EXTERNAL_STORAGE';

/** Shown before the question when the user has refused it once. */
export type PermissionRationale = Rationale;

/** Whether the app holds a permission. Systems other than Android ask by themselves when in need. */
export async function hasPermission(name: AndroidPermission): Promise<boolean> {
  if (Platform.OS !== 'android') return true;
  return PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS[name]);
}

/** Asks for permissions, one after the other; true when all are granted. */
export async function askPermissions(
  names: AndroidPermission[],
  rationale?: PermissionRationale,
): Promise<boolean> {
  if (Platform.OS !== 'android') return true;
  for (const name of names) {
    const answer = await PermissionsAndroid.request(
      PermissionsAndroid.PERMISSIONS[name],
      rationale,
    );
    if (answer !== PermissionsAndroid.RESULTS.GRANTED) return false;
  }
  return true;
}
