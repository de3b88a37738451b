/*
 * Shows the text field in its variants. The first four can be typed in, because `Typed` keeps
 * their text in state; the others have a constant value and stay in the state they illustrate.
 */
import { useState } from 'react';
import type { Example } from '.';
import { TextInput } from '../forms/TextInput';

/**
 * The stacked example gives no `type`, so there `TextInput` receives `undefined`.
 */
const Typed = ({ type, label }: { type?: 'stacked' | 'inset' | 'placeholder'; label: string }) => {
  const [text, setText] = useState('');
  return <TextInput type={type} label={label} required value={text} onChangeText={setText} />;
};

export default [
  { title: 'Stacked, required', render: () => <Typed label="Contact person" /> },
  { title: 'Inset, short label', render: () => <Typed type="inset" label="Name" /> },
  { title: 'Inset, long label', render: () => <Typed type="inset" label="Reference number" /> },
  { title: 'Label as placeholder', render: () => <Typed type="placeholder" label="E-mail" /> },
  {
    title: 'With an error',
    render: () => (
      <TextInput
        label="E-mail"
        value="sara@"
        errorMessage="This is no e-mail address"
        backgroundColor="white"
      />
    ),
  },
  {
    title: 'Several lines, disabled',
    render: () => <TextInput label="Message" multiline disabled value="Ring the bell twice." />,
  },
  {
    title: 'A button that looks like a field',
    // The handler does nothing, but its presence is what sets this example apart from the fields
    // above.
    render: () => <TextInput label="Date" value="3 May" onPress={() => {}} />,
  },
] satisfies Example[];
