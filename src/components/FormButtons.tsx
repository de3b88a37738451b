import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { Button } from './Button';
import { QuietButton } from './QuietButton';

type Props = {
  /** Keys of their texts. */
  title: string;
  cancelTitle?: string;
  onPress: () => void;
  onCancel?: () => void;
  disabled?: boolean;
};

/** What a form is for, beside the way out of it. */
export const FormButtons = ({
  title,
  cancelTitle = 'CANCEL',
  onPress,
  onCancel = Router.pop,
  disabled,
}: Props) => (
  <View style={styles.row}>
    <View style={styles.half}>
      <QuietButton noMargin title={get(cancelTitle)} onPress={onCancel} />
    </View>
    <View style={styles.half}>
      <Button
        noMargin
        round
        size="large"
        textColor="light"
        title={get(title)}
        disabled={disabled}
        onPress={onPress}
      />
    </View>
  </View>
);

const styles = StyleSheet.create({
  // One under the other where large letters leave no room for both.
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexGrow: 1, flexBasis: 130 },
});
