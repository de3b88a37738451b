import { useMemo } from 'react';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import { bindActionCreators } from 'redux';
import type { RootState } from '@/core/appStore';
import type { ModuleSlice } from './store';

/** What a screen shows of the store, one value or a record of several: it is drawn anew only with these. */
export const useStore = <Shown>(select: (state: RootState) => Shown): Shown =>
  useSelector(select, shallowEqual);

/** A module's action creators, bound to dispatching; they never change. */
export const useActions = <Module extends ModuleSlice>({ actions }: Module): Module['actions'] => {
  const dispatch = useDispatch();
  return useMemo(() => bindActionCreators(actions, dispatch), [actions, dispatch]);
};

type Bound<Module extends ModuleSlice> = Module['state'] & Module['actions'];

/** A module's state together with its action creators: for a form or a small module whose every change it shows. */
export function useModule<Module extends ModuleSlice>(module: Module): Bound<Module> {
  const state = useSelector((root: Record<string, any>) => root[module.name]);
  const actions = useActions(module);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
