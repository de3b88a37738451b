/*
 * Shows the support scene with two or three tabs: the inquiry form if it is configured, the
 * address and the live chat. `tab` is an index in the full list of titles, while the tab bar
 * counts from the first title shown, so `firstTab` is added or subtracted between them. The state
 * of the inquiry is created here, because the fields and the "Send" button both need it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  currentChat,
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
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit';
import { InquiryForm, useInquiry } from './InquiryForm';
import { LiveChat } from './LiveChat';
import { useSupportPhone } from './useSupportPhone';

const CHAT_TAB = 2;

export function ContactForm() {
  // Just the exact string 'true' shows the form. With another value, or none, the scene starts at
  // the address.
  const hasForm = Config.CONTACT_FORM === 'true';
  const tabs = ['CONTACT_FORM', 'ADDRESS', 'LIVECHAT'];
  const firstTab = hasForm ? 0 : 1;
  const [tab, setTab] = useState(firstTab);
  const [hasChat, setHasChat] = useState(false);
  const inquiry = useInquiry();
  const isSending = useStore((state) => state.contacts.loading);
  // `index` is a position in the visible bar. Without the form, `firstTab` is 1, so the second
  // title gives 1 + 1 = 2, the chat; with the form it gives 1, the address.
  const show = (index: number) => {
    const next = index + firstTab;
    CrashReporter.logScreenWithAction(`Open Contact Tab: ${next}`);
    // If the chat is already open in its own scene, go there.
    if (next === CHAT_TAB && !hasChat && currentChat.show) return currentChat.show();
    // Once true, `hasChat` stays true while this scene is mounted. The chat is thus first loaded
    // when its tab is opened, and merely hidden afterwards.
    setHasChat(hasChat || next === CHAT_TAB);
    setTab(next);
  };
  // `LiveChat` publishes this function as `currentChat.show`. It needs no `setHasChat`, because
  // the chat that publishes it is already mounted.
  const showChat = () => {
    Router.open('contactForm');
    setTab(CHAT_TAB);
  };
  const tabBar = (
    <ViewTabs titles={tabs.slice(firstTab)} selectedIndex={tab - firstTab} onSelect={show} />
  );
  // The chat is a sibling of the tab content and keeps the same place in the tree for each tab.
  // Moving it into one of the branches would make React mount it anew on a change of tab.
  return (
    <SceneFrame isSending={isSending}>
      {tab === CHAT_TAB ? (
        tabBar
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
      {hasChat && (
        // Keep the chat mounted in the other tabs: otherwise, unsent text would be lost.
        <View style={tab === CHAT_TAB ? styles.chat : styles.hidden}>
          <LiveChat hideHeaderBar showChat={showChat} />
        </View>
      )}
      <Spinner visible={isSending} />
    </SceneFrame>
  );
}

/**
 * The label follows the kind of user: a customer sees the one for customer support, others the one
 * for interpreters.
 */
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
  chat: { flex: 1 },
  hidden: { display: 'none' },
  postal: { textAlign: 'center', color: colors.dusky },
  call: { gap: 4 },
  phoneLabel: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  phone: { textAlign: 'center', color: textColor.dark },
});
