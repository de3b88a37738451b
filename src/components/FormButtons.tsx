import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { Button } from './Button';
import { QuietButton } from './QuietButton';
import { useLargeText } from './useLargeText';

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
}: Props) => {
  // One under the other where large letters leave no room for both.
  const half = { flexGrow: 1, flexBasis: useLargeText() ? 160 : 130 };
  return (
    <View style={styles.row}>
      <View style={half}>
        <QuietButton noMargin title={get(cancelTitle)} onPress={onCancel} />
      </View>
      <View style={half}>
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
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
