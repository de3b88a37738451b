/*
 * Shows check boxes and rows for one or several choices, each working on local state. The controls
 * hold no choice of their own here: they get `isChecked` and report a press, and the new state
 * renders them again.
 */
import { useState } from 'react';
import type { Example } from '.';
import { theme } from '@/core/theme';
import { CheckBox } from '../forms/CheckBox';
import { CheckBoxItem, RadioButtonItem } from '../lists/ChoiceRow';

const durations = ['30 min', '60 min', '90 min'];

function Boxes() {
  const [isChecked, setChecked] = useState(true);
  // Both boxes spread these same props, so pressing either one changes both.
  const box = {
    isChecked,
    onClick: () => setChecked(!isChecked),
    checkBoxColor: theme.colors.primary,
  };
  return (
    <>
      <CheckBox {...box} rightText="The interpreter needs to know the way to the clinic" />
      <CheckBox {...box} leftText="Select all" style={{ marginTop: 16 }} />
    </>
  );
}

function RadioRows() {
  // Holds one string, so choosing a row clears the one before it; it starts at '60 min'.
  const [chosen, setChosen] = useState(durations[1]);
  const rows = durations.map((duration) => (
    <RadioButtonItem
      key={duration}
      id={duration}
      item={duration}
      title={duration}
      isChecked={duration === chosen}
      onClickRadioButton={setChosen}
    />
  ));
  return <>{rows}</>;
}

function CheckRows() {
  // Holds a list. Pressing '90 min' gives `['30 min', '90 min']`, and pressing '30 min' then
  // leaves `['90 min']`; the updater function works on the latest list even if several presses
  // come before the next render.
  const [chosen, setChosen] = useState(['30 min']);
  const rows = durations.map((duration) => (
    <CheckBoxItem
      key={duration}
      item={duration}
      title={duration}
      isChecked={chosen.includes(duration)}
      onClickCheckBox={(item) =>
        setChosen((all) =>
          all.includes(item) ? all.filter((one) => one !== item) : [...all, item],
        )
      }
    />
  ));
  return <>{rows}</>;
}

/**
 * The three functions are passed as they are and use hooks, so `render` has to run as part of
 * rendering a component.
 */
export default [
  { title: 'Text on the right or left', render: Boxes },
  { title: 'Rows with a single choice', render: RadioRows },
  { title: 'Rows with multiple choices', render: CheckRows },
] satisfies Example[];
