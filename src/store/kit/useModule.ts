import { useMemo } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { bindActionCreators } from 'redux';
import type { ModuleFace } from './module';

type Bound<Module extends ModuleFace> = Module['state'] & Module['actions'];

/** A module's state together with its action creators, already bound to dispatching. */
export function useModule<Module extends ModuleFace>(module: Module): Bound<Module> {
  const dispatch = useDispatch();
  const state = useSelector((root: Record<string, any>) => root[module.name]);
  const actions = useMemo(() => bindActionCreators(module.actions, dispatch), [module, dispatch]);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
