/*
 * Shows the pickers for one and for several choices, each opened by a button. The example owns
 * both the open flag and the choice; the picker gets them as props and reports back through its
 * callbacks. Cancelling changes only the flag, so the earlier choice stays.
 */
import { useState } from 'react';
import type { Example } from '.';
import { Button } from '../basics/Button';
import { MultiplePicker, SinglePicker } from '../forms/pickers';
import { Text } from '../basics/Text';

/**
 * The position becomes the value: 'English' is 0 and 'Svenska' is 1.
 */
const languages = ['English', 'Svenska', 'Dansk', 'Norsk', 'Deutsch'].map((label, value) => ({
  label,
  value,
}));
/**
 * Forty entries make a list too long for most screens. Labels count from 1 and values from 0, so
 * 'Clinic 40' has the value 39.
 */
const clinics = Array.from({ length: 40 }, (_, value) => ({ label: `Clinic ${value + 1}`, value }));

function Single({ fullHeight }: { fullHeight: boolean }) {
  const [isOpen, setOpen] = useState(false);
  // Starts with 'Svenska', taken from the options themselves, so the initial value is one of the
  // objects in the list.
  const [chosen, setChosen] = useState(languages[1]);
  return (
    <>
      <Button title={chosen.label} textColor="light" onPress={() => setOpen(true)} />
      <SinglePicker
        visible={isOpen}
        title="Language"
        options={languages}
        initialValue={chosen}
        fullHeight={fullHeight}
        animationType="fade"
        callbackCancel={() => setOpen(false)}
        callbackSelectedValue={(option) => {
          // The flag belongs to this component, so choosing has to clear it just as cancelling
          // does, or `visible` would stay true.
          setOpen(false);
          setChosen(option);
        }}
      />
    </>
  );
}

function Multiple() {
  const [isOpen, setOpen] = useState(false);
  // Starts with 'Clinic 1' and 'Clinic 2', which the text joins with a comma.
  const [chosen, setChosen] = useState(clinics.slice(0, 2));
  return (
    <>
      <Button title="Clinics" textColor="light" onPress={() => setOpen(true)} />
      <Text>{chosen.map(({ label }) => label).join(', ')}</Text>
      <MultiplePicker
        visible={isOpen}
        title="Clinics"
        options={clinics}
        initialValues={chosen}
        animationType="fade"
        callbackCancel={() => setOpen(false)}
        callbackSelectedValues={(options) => {
          setOpen(false);
          // The picker reports the full selection, which replaces the old one and is not added to
          // it.
          setChosen(options);
        }}
      />
    </>
  );
}

export default [
  { title: 'Single choice, as high as its rows', render: () => <Single fullHeight={false} /> },
  { title: 'Single choice in full height', render: () => <Single fullHeight /> },
  { title: 'Multiple choice', render: Multiple },
] satisfies Example[];
