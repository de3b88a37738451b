import type { ReactNode } from 'react';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';

/** What every section gets: the booking as the user may see it, and what can be done with it. */
export type SectionProps = { details: Details; actions: DetailsActions };

/** It draws nothing where its booking or its reader has no use for it. */
export type Section = (props: SectionProps) => ReactNode;
