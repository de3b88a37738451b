/*
 * Shows the parts of a form: rows, boxes for text, choices and files, and the heading of a section
 * that opens and closes. Text, files and switches are kept in local state, so they react to input.
 * Rows and choices that would open something else get an empty handler instead.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { LocalFile } from '@/core/http/fileStorage';
import type { Example } from '.';
import { ChoiceField } from '../forms/ChoiceField';
import { TextField } from '../forms/TextField';
import { FileField } from '../forms/FileField';
import { Row, SwitchRow } from '../forms/Row';
import { SectionHeader } from '../lists/SectionHeader';

const nothing = () => {};

/**
 * Only the switch has state; the other rows show fixed combinations of value, required and
 * missing.
 */
function Rows() {
  const [isOn, setOn] = useState(true);
  return (
    <View>
      <Row title="Language" value="Arabic" onPress={nothing} />
      <Row isRequired title="How long" onPress={nothing} />
      <Row isRequired isMissing title="Date" onPress={nothing} />
      <SwitchRow title="Other times would do" isOn={isOn} onPress={() => setOn(!isOn)} />
    </View>
  );
}

/**
 * One flag marks all three boxes as missing. It comes from the example and not from the contents,
 * so a box keeps its mark after it has been filled in.
 */
function Boxes({ isMissing }: { isMissing?: boolean }) {
  const [text, setText] = useState('');
  // `FileField` gets the list and hands back a new one through `onChange`, which replaces the old
  // list as a whole.
  const [files, setFiles] = useState<LocalFile[]>([]);
  return (
    <View style={{ gap: 14 }}>
      <TextField
        isRequired
        title="Reference"
        isMissing={isMissing}
        value={text}
        onChangeText={setText}
      />
      <ChoiceField
        isRequired
        placeholder="Purpose of the expense"
        isMissing={isMissing}
        onPress={nothing}
      />
      <FileField
        isRequired
        hint="A picture of the receipt"
        fileName="Receipt"
        files={files}
        isMissing={isMissing}
        onChange={setFiles}
      />
    </View>
  );
}

/**
 * Shows only the heading: pressing it flips `isOpen`, and no rows are attached that could appear.
 * The count is a fixed number.
 */
function Sections() {
  const [isOpen, setOpen] = useState(false);
  return (
    <SectionHeader
      title="Standard bookings"
      count={18}
      isOpen={isOpen}
      onPress={() => setOpen(!isOpen)}
    />
  );
}

export default [
  { title: 'Rows: chosen, required, missing, a switch', render: Rows },
  { title: 'Boxes', render: () => <Boxes /> },
  { title: 'Boxes with missing values', render: () => <Boxes isMissing /> },
  { title: 'The heading of a section', render: Sections },
] satisfies Example[];
