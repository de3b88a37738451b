import { phone } from './phone';

export const UIImagePickerPreferredAssetRepresentationMode = { Compatible: 'compatible' };

export const requestCameraPermissionsAsync = async () => ({ granted: phone.picks.cameraAccess });

export async function launchImageLibraryAsync() {
  const { picture } = phone.picks;
  return { assets: picture && [{ ...picture, mimeType: picture.type }] };
}

export const launchCameraAsync = launchImageLibraryAsync;
