import { defineModule } from '../kit';
import { face } from './face';
import { sagas } from './workers';

export const auth = defineModule({ ...face, sagas });
