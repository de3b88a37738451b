import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  Button,
  centeredFrame,
  Html,
  Icon,
  LightBoxModal,
  PressArea,
  QuietButton,
  SceneFrame,
  Spinner,
  Text,
  usePager,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit';
import { unseenSlides } from '@/store/user/profile';
import type { SlideSeries } from '@/store/user/records';
import { UserService } from '@/store/user/service';
import { useFormSubmit } from '../../registration/useFormSubmit';

/** Slides with news and instructions from the agency. */
export function Slider() {
  const unseen = useStore(({ user }) => user.userDetails && unseenSlides(user.userDetails));
  // Keep the open slides on the screen, even if the user marks them as seen on another device.
  const [series, setSeries] = useState(unseen);
  if (unseen && unseen !== series) setSeries(unseen);
  // The scene stays mounted: start with the first slide when it opens again.
  const [visitCount, setVisitCount] = useState(0);
  const close = () => {
    setVisitCount(visitCount + 1);
    Router.pop();
  };
  return (
    <LightBoxModal>
      <SceneFrame showHeaderBar={false} hideUrgentInfoBox onPressedBack={close}>
        {series && <Slides key={`${visitCount} ${series.id}`} series={series} onClose={close} />}
      </SceneFrame>
    </LightBoxModal>
  );
}

function Slides({ series, onClose }: { series: SlideSeries; onClose: () => void }) {
  const slides = series.slider_slide ?? [];
  const { page, setPage, width, setWidth, scroller } = usePager(0, useWindowDimensions().width);
  const { isSending, send } = useFormSubmit();
  const url = slides[page]?.url;

  const hide = () => {
    const { userDetails } = AppStore.getState().user;
    void send(
      () => UserService.hideSlider({ id: series.id, param: { user_id: userDetails!.id } }),
      {},
    );
  };

  return (
    <View style={styles.page}>
      <View style={styles.pager} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        <ScrollView
          key={width}
          {...scroller}
          horizontal
          pagingEnabled
          showsHorizontalScrollIndicator={false}
        >
          {slides.map(({ title, content }, index) => (
            <ScrollView
              key={index}
              aria-hidden={index !== page}
              style={{ width }}
              contentContainerStyle={styles.slide}
            >
              <Text tag="h4" role="heading" style={styles.title}>
                {title}
              </Text>
              <Html
                html={content}
                tag="h5"
                style={styles.text}
                maxImageWidth={0.7 * width}
                onLinkPress={openUrl}
              />
            </ScrollView>
          ))}
        </ScrollView>
        {slides.length > 1 && (
          <>
            <Arrow to="back" isAtEnd={page === 0} onPress={() => setPage(page - 1)} />
            <Arrow
              to="forward"
              isAtEnd={page === slides.length - 1}
              onPress={() => setPage(page + 1)}
            />
          </>
        )}
      </View>
      <View aria-hidden style={styles.dots}>
        {slides.map((_slide, index) => (
          <View key={index} style={[styles.dot, index === page && styles.shown]} />
        ))}
      </View>
      <View style={styles.buttons}>
        {slides.some((slide) => slide.url) && (
          // Without a link, the button is hidden but keeps its space: the button below must not
          // move.
          <View aria-hidden={!url} style={!url && styles.hidden}>
            <Button
              round
              noMargin
              textColor="light"
              title={get('LEARN_MORE')}
              disabled={!url}
              onPress={() => url && Router.open('browser', { url })}
            />
          </View>
        )}
        <QuietButton noMargin size="default" title={get('DO_NOT_SHOW_AGAIN')} onPress={hide} />
      </View>
      <PressArea accessibilityLabel={get('CLOSE')} onPress={onClose} style={styles.close}>
        <Icon name="close" size={28} color={theme.colors.darkGray} />
      </PressArea>
      <Spinner visible={isSending} />
    </View>
  );
}

type ArrowProps = { to: 'back' | 'forward'; isAtEnd: boolean; onPress: () => void };

const Arrow = ({ to, isAtEnd, onPress }: ArrowProps) => (
  <PressArea
    accessibilityLabel={get(to === 'back' ? 'BACK' : 'NEXT')}
    disabled={isAtEnd}
    onPress={onPress}
    style={[styles.arrow, to === 'back' ? { left: 0 } : { right: 0 }, isAtEnd && { opacity: 0.3 }]}
  >
    <Icon name={`chevron-${to}`} size={30} color={theme.colors.primary} />
  </PressArea>
);

const grey = '#8d91a0';
const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { ...centeredFrame, flex: 1, paddingBottom: 24 },
  pager: { flex: 1 },
  slide: { flexGrow: 1, justifyContent: 'center', gap: 12, paddingTop: 48, paddingHorizontal: 48 },
  title: { color: grey, fontFamily: fonts.bold, textAlign: 'center' },
  text: { color: grey, textAlign: 'center' },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 8, paddingVertical: 16 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.grey },
  shown: { backgroundColor: colors.primary },
  buttons: { alignSelf: 'center', width: '45%', minWidth: 220, gap: 10 },
  hidden: { opacity: 0 },
  close: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  arrow: {
    position: 'absolute',
    top: '40%',
    width: 44,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
