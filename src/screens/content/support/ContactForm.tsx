import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  FormBody,
  Icon,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  ViewTabs,
} from '@/components';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit';
import { InquiryForm, useInquiry } from './InquiryForm';
import { LiveChat } from './LiveChat';
import { useSupportPhone } from './useSupportPhone';

export function ContactForm() {
  const hasForm = Config.CONTACT_FORM === 'true';
  const tabs = ['CONTACT_FORM', 'ADDRESS', 'LIVECHAT'];
  const firstTab = hasForm ? 0 : 1;
  const [tab, setTab] = useState(firstTab);
  const inquiry = useInquiry();
  const isSending = useStore((state) => state.contacts.loading);
  const show = (index: number) => {
    CrashReporter.logScreenWithAction(`Open Contact Tab: ${index + firstTab}`);
    setTab(index + firstTab);
  };
  const tabBar = (
    <ViewTabs titles={tabs.slice(firstTab)} selectedIndex={tab - firstTab} onSelect={show} />
  );
  return (
    <SceneFrame isSending={isSending}>
      {tab === 2 ? (
        <>
          {tabBar}
          <LiveChat hideHeaderBar />
        </>
      ) : (
        <FormBody
          style={tab === 0 ? styles.page : styles.address}
          tabs={tabBar}
          buttons={
            tab === 0 && (
              <StrongButton
                noMargin
                title={get('SEND')}
                isReady={inquiry.isComplete}
                onPress={inquiry.submit}
              />
            )
          }
        >
          {tab === 0 ? <InquiryForm {...inquiry} /> : <Address />}
        </FormBody>
      )}
      <Spinner visible={isSending} />
    </SceneFrame>
  );
}

function Address() {
  const isCustomer = useStore((state) => state.user.isCustomer);
  const phone = useSupportPhone();
  return (
    <>
      <Icon name="location-outline" size={32} color={theme.colors.primary} />
      <Text fontSize={16} style={styles.postal}>
        {Config.POSTAL_ADDRESS}
      </Text>
      <View style={styles.call}>
        <Text style={styles.phoneLabel}>
          {`${get(isCustomer ? 'CUSTOMER_SUPPORT' : 'TRANSLATOR_CONTACT')}:`}
        </Text>
        <Text selectable style={styles.phone}>
          {phone}
        </Text>
      </View>
    </>
  );
}

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 16, gap: 14 },
  address: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 20 },
  postal: { textAlign: 'center', color: colors.dusky },
  call: { gap: 4 },
  phoneLabel: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  phone: { textAlign: 'center', color: textColor.dark },
});
