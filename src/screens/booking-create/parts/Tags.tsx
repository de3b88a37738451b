import { StyleSheet, View } from 'react-native';
import { TagChip, TagInputStyles } from '@/components';
import type { Option } from './options';
import { Row } from './Row';

type Props = {
  label?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  options?: readonly Option[] | null;
  onPress: () => void;
  /** Takes the name of a tag. */
  removeTags: (name: string) => void;
};

/** A field that holds several choices, each of which goes when it is pressed. */
export const Tags = ({ label = '', options, onPress, removeTags, ...row }: Props) => {
  const tags = Array.isArray(options) ? (options as readonly Option[]) : [];
  return (
    <View>
      <Row {...row} title={label} value={tags.length || undefined} onPress={onPress} />
      {tags.length > 0 && (
        <View style={[TagInputStyles.tagContainer, styles.tags]}>
          {tags.map(({ id, name }) => (
            <TagChip key={id} label={name} onPress={() => removeTags(name)} />
          ))}
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({ tags: { paddingHorizontal: 20, paddingBottom: 12 } });
