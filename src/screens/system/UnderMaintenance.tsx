import { useEffect } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { DashboardContainer, LightBoxModal, Text } from '@/components';
import { IconLogo, TextLogo } from '@/components/logos';
import { MaintenancePicture } from '@/components/pictures';
import { AppStore } from '@/core/appStore';
import { isListedEdition } from '@/core/isListedEdition';
import { moderateScale } from '@/core/scaling';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

const EditionLogo = isListedEdition() ? TextLogo : IconLogo;

const LOOK_AGAIN_AFTER = 60_000;

/** The end of the maintenance closes the notice, and nobody else tells of it. */
const lookAgain = () => AppStore.dispatch({ type: 'APP_CHECK_UNDER_MAINTENANCE' });

export function UnderMaintenance({ title }: { title: string }) {
  useEffect(() => {
    const timer = setInterval(lookAgain, LOOK_AGAIN_AFTER);
    const resumes = AppState.addEventListener('change', (state) => {
      if (state === 'active') lookAgain();
    });
    return () => {
      clearInterval(timer);
      resumes.remove();
    };
  }, []);

  return (
    <LightBoxModal onEscape={Router.pop}>
      <DashboardContainer title={title} showHeaderBar={false}>
        <View style={styles.page}>
          <EditionLogo width={moderateScale(200)} height={moderateScale(100)} />
          <MaintenancePicture width={moderateScale(200)} height={moderateScale(200)} />
          <View style={styles.message}>
            <Text tag="h2" role="heading" style={[styles.text, styles.bold]}>
              {get('UNDERMAINTENANCE_MSG')}
            </Text>
            <Text style={styles.text}>{get('UNDERMAINTENANCE_SUB_MSG')}</Text>
          </View>
        </View>
      </DashboardContainer>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    padding: 24,
    backgroundColor: theme.colors.white,
  },
  message: { gap: 8 },
  text: { textAlign: 'center', color: '#026bb1', fontFamily: theme.fonts.regular },
  bold: { fontFamily: theme.fonts.bold },
});
