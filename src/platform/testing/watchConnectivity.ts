import { mockDevice } from './mockDevice';

export const sendMessage = (message: Record<string, unknown>) =>
  void mockDevice.watch.push(message);
