/*
 * Attaches `modules` to the startup store, which it then re-exports.
 */
import '@/i18n/allTexts';
import { startupStore } from './startupStore';
import { attachModules } from './kit';
import { modules } from './modules';

attachModules(startupStore, modules);

export { store } from './startupStore';
