import { ScrollView, StatusBar, StyleSheet, useWindowDimensions } from 'react-native';
import { SceneFrame, Html, LightBoxModal, PressArea, Text, column } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { openAddress } from '@/core/openAddress';

type Message = {
  title?: string | null;
  /** With tags. */
  content?: string | null;
  text_link?: string | null;
  message_link?: string | null;
};

const addressOf = (link?: string | null) => {
  const address = link?.trim();
  return address && !/^https?:\/\//i.test(address) ? `http://${address}` : address;
};

/** A message that the agency has written to many. */
export function CustomNotificationModal({ data }: { data?: Message }) {
  const { width } = useWindowDimensions();
  const { title, content, text_link, message_link } = data ?? {};
  const address = addressOf(message_link);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <StatusBar hidden />
      <SceneFrame title={title ?? ''} isTitleTranslationCode={false} onPressedBack={Router.pop}>
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h2" style={styles.title}>
            {title}
          </Text>
          <Html
            html={content}
            style={styles.text}
            maxImageWidth={width}
            onLinkPress={openAddress}
          />
          {!!text_link && (
            <PressArea
              role="link"
              disabled={!address}
              onPress={() => address && openAddress(address)}
              style={styles.link}
            >
              <Text tag="h3" style={address ? styles.linkText : styles.text}>
                {text_link}
              </Text>
            </PressArea>
          )}
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: {
    ...column,
    alignItems: 'center',
    padding: 20,
    gap: 16,
  },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.colors.dusky },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.medium },
});
