import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { DashboardContainer, Icon, LightBoxModal, PressArea, Text } from '@/components';
import { TextLogo } from '@/components/logos';
import { BirthdayPicture } from '@/components/pictures';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';

export function Birthday() {
  const name = useStore(({ user }) => user.userDetails?.name);
  const { height } = useWindowDimensions();
  return (
    <LightBoxModal onEscape={Router.pop}>
      <DashboardContainer containerStyle={styles.page}>
        <ScrollView contentContainerStyle={styles.scrolled}>
          <View style={styles.picture}>
            {/* Takes the room that is there, and asks for none. */}
            <View style={StyleSheet.absoluteFill}>
              <BirthdayPicture width="100%" height="100%" />
            </View>
          </View>
          <View style={[styles.panel, { minHeight: height / 3 }]}>
            <Text tag="h1" role="heading" style={styles.name}>
              {name?.toUpperCase()}
            </Text>
            <View style={[styles.line, { width: '70%' }]} />
            <Text tag="h2" style={styles.text}>
              Grattis på födelsedagen
            </Text>
            <Text style={styles.text}>{get('BIRTHDAY_MESSAGE')}</Text>
            <View style={[styles.line, { width: '90%' }]} />
            <TextLogo width={moderateScale(140)} height={moderateScale(40)} />
          </View>
        </ScrollView>
        <PressArea
          accessibilityLabel={get('CLOSE')}
          onPress={() => Router.pop()}
          style={styles.close}
        >
          <Icon name="close" size={28} color={theme.colors.white} />
        </PressArea>
      </DashboardContainer>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: theme.colors.white },
  scrolled: { flexGrow: 1 },
  picture: { flex: 1, minHeight: moderateScale(160), backgroundColor: theme.colors.primary },
  panel: { alignItems: 'center', justifyContent: 'space-evenly', padding: 16, gap: 8 },
  name: { fontFamily: theme.fonts.bold, color: theme.colors.primary, textAlign: 'center' },
  text: { fontFamily: theme.fonts.regular, color: theme.textColor.dark, textAlign: 'center' },
  line: { height: 1, backgroundColor: theme.borderColors.dark },
  close: {
    position: 'absolute',
    top: 12,
    left: 12,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
