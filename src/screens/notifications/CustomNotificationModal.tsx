import { ScrollView, StatusBar, StyleSheet } from 'react-native';
import { centeredContent, Html, LightBoxModal, PressArea, SceneFrame, Text } from '@/components';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';

type Message = {
  title?: string | null;
  /** The text of the message, as HTML. */
  content?: string | null;
  text_link?: string | null;
  message_link?: string | null;
};

const urlOf = (link?: string | null) => {
  const url = link?.trim();
  return url && !/^https?:\/\//i.test(url) ? `http://${url}` : url;
};

/** A message that the agency has sent to many users. */
export function CustomNotificationModal({ data }: { data?: Message }) {
  const { title, content, text_link, message_link } = data ?? {};
  const url = urlOf(message_link);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <StatusBar hidden />
      <SceneFrame title={title ?? ''} isTitleTranslationCode={false} onPressedBack={Router.pop}>
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h2" style={styles.title}>
            {title}
          </Text>
          <Html html={content} style={styles.text} onLinkPress={openUrl} />
          {!!text_link && (
            <PressArea
              role="link"
              disabled={!url}
              onPress={() => url && openUrl(url)}
              style={styles.link}
            >
              <Text tag="h3" style={url ? styles.linkText : styles.text}>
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
  page: { ...centeredContent, alignItems: 'center', padding: 20, gap: 16 },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.colors.dusky },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.medium },
});
