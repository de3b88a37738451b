import { defineModule } from '../kit';
import { face } from './face';
import { sagas } from './workers';

export const user = defineModule({ ...face, sagas });
