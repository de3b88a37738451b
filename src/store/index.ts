import '@/i18n/allTexts';
import { opened } from './first';
import { joinStore, type StateOf } from './kit';
import { modules } from './modules';

export type RootState = StateOf<typeof modules>;

joinStore(opened, modules);

export { store } from './first';
