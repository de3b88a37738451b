import { mockDevice } from './mockDevice';

export const UIImagePickerPreferredAssetRepresentationMode = { Compatible: 'compatible' };

export const requestCameraPermissionsAsync = async () => ({
  granted: mockDevice.picks.cameraAccess,
});

export async function launchImageLibraryAsync() {
  const { picture } = mockDevice.picks;
  return { assets: picture && [{ ...picture, mimeType: picture.type }] };
}

export const launchCameraAsync = launchImageLibraryAsync;
