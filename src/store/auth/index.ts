import { defineModule } from '../kit';
import { face } from './face';
import { sagas } from './workers';

export const module = defineModule({ ...face, sagas });
