import { StyleSheet, View } from 'react-native';
import { Icon, ListItem, SceneFrame, centeredContent } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { openRecruitment } from '../session/Login';

export const RegistrationSelection = () => (
  <SceneFrame title="REGISTRATION_SELECTION" hideUrgentInfoBox onPressedBack={Router.pop}>
    <View style={styles.page}>
      <RegistrationLink
        title={get('REGISTRATION_SELECT_INVOICE')}
        onPress={() => Router.open('registrationInvoice')}
      />
      <RegistrationLink title={get('REGISTRATION_SELECT_INTERPRETER')} onPress={openRecruitment} />
    </View>
  </SceneFrame>
);

const RegistrationLink = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <ListItem
    title={title}
    titleTag="h3"
    onPress={onPress}
    listItemContainerStyle={styles.link}
    listItemTitleStyle={styles.title}
    renderRightComponent={() => <Icon name="chevron-forward" size={20} color={theme.colors.iron} />}
  />
);

const styles = StyleSheet.create({
  page: centeredContent,
  link: {
    minHeight: 72,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
});
