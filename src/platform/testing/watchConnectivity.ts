import { phone } from './phone';

export const sendMessage = (message: Record<string, unknown>) => void phone.watch.push(message);
