/** What a press in the sheet leads to. */
export { ConveyCancelForm } from './ConveyCancelForm';
