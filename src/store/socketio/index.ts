import { defineModule } from '../kit';
import { actions } from './actions';
import { sagas } from './workers';

/** Turns what the back-end reports of its own accord into actions. */
export const socketio = defineModule({
  name: 'socketio',
  state: {},
  actions,
  mutations: {},
  sagas,
});
