import { mockDevice } from './mockDevice';

const { crash } = mockDevice;

export const init = () => void (crash.started = true);
export const setUser = ({ id }: { id: string }) => void (crash.userId = id);
export const setTags = (tags: Record<string, string>) => void Object.assign(crash.attributes, tags);
export const addBreadcrumb = ({ message }: { message: string }) => void crash.lines.push(message);
export const captureException = (error: unknown) => void crash.errors.push(error);
