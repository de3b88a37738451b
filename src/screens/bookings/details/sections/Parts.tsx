import { RowGuard } from '@/components/lists/RecordList';
import type { Section, SectionProps } from './props';

/** Sections one under the other. One that can't be drawn leaves the others standing. */
export const Parts = ({ of: parts, ...both }: SectionProps & { of: Section[] }) =>
  parts.map((Part, index) => (
    <RowGuard key={index} item={both.details.booking}>
      <Part {...both} />
    </RowGuard>
  ));
