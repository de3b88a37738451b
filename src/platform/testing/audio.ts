import { mockDevice } from './mockDevice';

export const setAudioModeAsync = async () => {};

export const createAudioPlayer = (sound: number) => ({
  play: () => void mockDevice.sounds.push(sound),
  remove: () => {},
});
