// Data that screens pass to actions, grouped by subject.
export type * from './changes';
export type * from './decisions';
export type * from './lists';
export type * from './orders';
export type * from './reports';
export type * from './translations';
