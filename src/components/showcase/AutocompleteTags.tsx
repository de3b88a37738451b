/*
 * Shows the tag field empty, with tags and with one very long tag. `Emails` owns the list of tags
 * and hands it to the field, which reports changes through callbacks.
 */
import { useState } from 'react';
import type { Example } from '.';
import { AutocompleteTags } from '../forms/AutocompleteTags';

type Email = { email: string };

/**
 * Serves both as the suggestions and as the starting tags of the second example.
 */
const known = [
  'anna@klinik.example',
  'anders@klinik.example',
  'reception@vardcentralen.example',
].map((email) => ({
  email,
}));

/**
 * `start` only sets the first list; a later change of the prop would not replace the tags. A newly
 * typed text arrives as a plain string and is wrapped as `{ email }`, the shape that
 * `labelExtractor` reads.
 */
function Emails({ start, isDisabed }: { start: Email[]; isDisabed?: boolean }) {
  const [tags, setTags] = useState(start);
  return (
    <AutocompleteTags
      isMultiple
      name="email"
      placeholder="Email"
      tags={tags}
      suggestions={known}
      labelExtractor={({ email }) => email}
      onChangeTags={setTags}
      onAddNewTag={(email) => setTags([...tags, { email }])}
      inputProps={{ autoCapitalize: 'none', autoCorrect: false }}
      isDisabed={isDisabed}
    />
  );
}

export default [
  { title: 'Empty', render: () => <Emails start={[]} /> },
  { title: 'With tags', render: () => <Emails start={known} /> },
  {
    title: 'With a long tag',
    render: () => (
      <Emails
        start={[{ email: 'Entrance B, third floor, ring the bell twice and wait for the nurse' }]}
      />
    ),
  },
] satisfies Example[];
