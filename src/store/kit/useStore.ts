import { useMemo } from 'react';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import { bindActionCreators } from 'redux';
import type { RootState } from '@/core/appStore';
import type { ModuleSlice } from './store';

/** Selects one value, or an object of several. The component only re-renders when they change. */
export const useStore = <Shown>(select: (state: RootState) => Shown): Shown =>
  useSelector(select, shallowEqual);

/** The module's action creators, bound to the store. They are stable between renders. */
export const useActions = <Module extends ModuleSlice>({ actions }: Module): Module['actions'] => {
  const dispatch = useDispatch();
  return useMemo(() => bindActionCreators(actions, dispatch), [actions, dispatch]);
};

type Bound<Module extends ModuleSlice> = Module['state'] & Module['actions'];

/** The module's state and actions. The component re-renders on every change of the module. */
export function useModule<Module extends ModuleSlice>(module: Module): Bound<Module> {
  const state = useSelector((root: Record<string, any>) => root[module.name]);
  const actions = useActions(module);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
