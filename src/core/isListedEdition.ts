import { Config } from './config';
import { configs } from './constants/app';

/** Whether this is one of the editions with their own texts, text logo and tabs. */
export const isListedEdition = () => configs.some((edition) => edition === Config.ENV);
