import { StyleSheet, View } from 'react-native';
import type { Option } from './choices';
import { Row } from './Row';
import { TagChip, TagInputStyles } from './TagChip';

type Props = {
  label?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  options?: readonly Option[] | null;
  onPress: () => void;
  removeTags: (name: string) => void;
};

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
