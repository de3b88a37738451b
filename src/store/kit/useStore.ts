import { useMemo } from 'react';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import { bindActionCreators } from 'redux';
import type { RootState } from '..';
import type { ModuleFace } from './module';

/** What a screen shows of the store, one value or a record of several: it is drawn anew only with these. */
export const useStore = <Shown>(select: (state: RootState) => Shown): Shown =>
  useSelector(select, shallowEqual);

/** A module's action creators, bound to dispatching; they never change. */
export const useActions = <Module extends ModuleFace>({ actions }: Module): Module['actions'] => {
  const dispatch = useDispatch();
  return useMemo(() => bindActionCreators(actions, dispatch), [actions, dispatch]);
};
