import { useRef } from 'react';
import { View } from 'react-native';
import { PressArea, Text, TextInput, type FieldHandle } from '@/components';
import { get } from '@/i18n';
import { fieldStyles } from './fieldStyles';

type Props = { value: string; onChange: (text: string) => void };

/** Kilometres as typed, with a point or a comma. */
export const kilometres = (text: string) => Number(text.replace(',', '.')) || 0;

export function DistanceField({ value, onChange }: Props) {
  const field = useRef<FieldHandle>(null);
  return (
    <View style={fieldStyles.field}>
      <Text style={fieldStyles.label}>{get('NUM_KM')}</Text>
      <PressArea style={fieldStyles.box} onPress={() => field.current?.focus()}>
        <View style={{ flex: 1 }}>
          <TextInput
            type="placeholder"
            label={get('NUM_KM')}
            placeholderText="0"
            keyboardType="decimal-pad"
            selectTextOnFocus
            value={value}
            // What is no number would be paid as none.
            onChangeText={(text) => {
              if (/^\d{0,5}([.,]\d*)?$/.test(text)) onChange(text);
            }}
            onRef={(input) => void (field.current = input)}
            backgroundColor="transparent"
            borderColor="transparent"
            customStyle={{ marginTop: 0 }}
            inputStyle={[fieldStyles.value, { padding: 0, minHeight: 32 }]}
          />
        </View>
        <Text style={fieldStyles.hint}>KM</Text>
      </PressArea>
    </View>
  );
}
