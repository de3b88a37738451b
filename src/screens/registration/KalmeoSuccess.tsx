import { ScrollView, StyleSheet, View } from 'react-native';
import { centeredContent, LightBoxModal, SceneFrame, StrongButton, Text } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { KalmeoHeader } from './KalmeoHeader';

export const KalmeoSuccess = () => {
  const leave = () => Router.open('subProfile');
  return (
    <LightBoxModal>
      <SceneFrame showHeaderBar={false} onPressedBack={leave}>
        <ScrollView contentContainerStyle={styles.success}>
          <KalmeoHeader />
          <View style={styles.thanks}>
            <Text tag="h1" role="heading" style={styles.submitted}>
              {get('APPLICATION_SUBMITTED')}
            </Text>
            <Text style={styles.text}>{get('KALMEO_SUBMIT_MESSAGE')}</Text>
          </View>
          <StrongButton title={get('OK')} onPress={leave} />
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
};

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  success: { ...centeredContent, padding: 20, gap: 24 },
  thanks: { gap: 12, padding: 24, borderWidth: 1, borderRadius: 20, borderColor: colors.primary },
  submitted: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
  text: { color: colors.darkGray, fontFamily: fonts.regular, textAlign: 'center' },
});
