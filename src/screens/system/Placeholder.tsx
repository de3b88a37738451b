import { StyleSheet, Text, View } from 'react-native';
import { Router } from '@/core/router';
import { get } from '@/i18n';

/** Stands where a screen is still to be built: it says its title and leads back. */
export function Placeholder({ title = '' }: { title?: string }) {
  return (
    <View style={styles.page}>
      <Text role="heading" style={styles.title}>
        {get(title) || title}
      </Text>
      <Text role="button" onPress={() => Router.pop()}>
        {get('CLOSE')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    backgroundColor: 'white',
  },
  title: { fontSize: 22 },
});
