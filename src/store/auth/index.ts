import { defineModule } from '../kit';
import { slice } from './slice';
import { sagas } from './sagas';

export const auth = defineModule({ ...slice, sagas });
