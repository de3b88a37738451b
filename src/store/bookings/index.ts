import { defineModule } from '../kit';
import { actions } from './actions';
import { mutations } from './mutations';
import { state } from './state';
import { sagas } from './workers';

export const bookings = defineModule({ name: 'bookings', state, actions, mutations, sagas });
