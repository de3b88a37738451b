import '@/i18n/allTexts';
import { startupStore } from './startupStore';
import { attachModules, type StateOf } from './kit';
import { modules } from './modules';

export type RootState = StateOf<typeof modules>;

attachModules(startupStore, modules);

export { store } from './startupStore';
