import axios from 'axios';
import { Config } from './config';

/** Gateways give up sooner, so that no change that still succeeds is called a failure here. */
const REQUEST_TIMEOUT = 60_000;

export const client = axios.create({ timeout: REQUEST_TIMEOUT });

export const addressOf = (path: string) => `${Config.API_PATH}api/v3${path}`;
