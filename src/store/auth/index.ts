import { defineModule } from '../kit';
import { slice } from './slice';
import { sagas } from './workers';

export const auth = defineModule({ ...slice, sagas });
