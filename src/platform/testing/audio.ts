import { phone } from './phone';

export const setAudioModeAsync = async () => {};

export const createAudioPlayer = (sound: number) => ({
  play: () => void phone.sounds.push(sound),
  remove: () => {},
});
