import { defineFace } from '../kit/module';
import { actions } from './actions';
import { mutations } from './mutations';
import { state } from './state';

export const face = defineFace({ name: 'auth', state, actions, mutations });
