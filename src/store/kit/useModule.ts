import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import type { ModuleFace } from './module';
import { useActions } from './useStore';

type Bound<Module extends ModuleFace> = Module['state'] & Module['actions'];

/** A module's state together with its action creators, already bound to dispatching. */
export function useModule<Module extends ModuleFace>(module: Module): Bound<Module> {
  const state = useSelector((root: Record<string, any>) => root[module.name]);
  const actions = useActions(module);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
