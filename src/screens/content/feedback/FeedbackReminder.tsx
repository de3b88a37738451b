/*
 * Slides a panel up from the bottom of the screen with a few facts about a booking and a row of
 * stars. A single animated value drives the panel both ways, and the scene is removed only after
 * the panel has slid out. Choosing a star leads to the feedback form with that rating. The close
 * button also tells the server that the reminder was declined, which the back key and the escape
 * of the light box don't do.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import {
  centeredFrame,
  Icon,
  LightBoxModal,
  PressArea,
  Stars,
  Text,
  useBackKey,
} from '@/components';
import { useAnimateTo } from '@/components/basics/useAnimateTo';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { FeedbackService } from '@/store/feedbacks';
import { shownLanguage } from '@/store/languages/service';
import { otherSide, useMe } from './review';

/** The unit of all delays and animations here, in milliseconds. */
const MOMENT = 100;

/**
 * Asks for a rating of a past booking, at the bottom of the screen. No part of the app opens this
 * scene.
 */
export function FeedbackReminder({ booking }: { booking: Booking }) {
  const me = useMe();
  const [rating, setRating] = useState(0);
  // The initializer function makes one animated value that survives re-renders: 0 is hidden, 1 is
  // fully shown.
  const [visibility] = useState(() => new Animated.Value(0));
  const animateTo = useAnimateTo();
  // As an effect event it can use the current `animateTo` without being a dependency, so a
  // re-render, such as after choosing a star, doesn't start the slide again.
  const slideIn = useEffectEvent(() =>
    animateTo(visibility, 1, { duration: 2 * MOMENT, delay: MOMENT }),
  );
  useEffect(() => slideIn(), [visibility]);

  // Leaving the scene waits for `onEnd`; closing it at once would unmount the panel before it
  // could slide out.
  const close = () =>
    animateTo(visibility, 0, { duration: MOMENT, onEnd: () => Router.close('feedbackReminder') });
  useBackKey(close);
  const decline = () => {
    // The rejection is swallowed because the panel closes in either case, and an uncaught one
    // would surface as an unhandled promise.
    FeedbackService.close(booking.id).catch(() => {});
    close();
  };
  // Fills the stars first and opens the form 100 ms later, so the choice is visible for a moment.
  // The timer uses `stars`, as `rating` in this closure still holds the value from before the
  // press. If another scene has become current by then, nothing is opened.
  const rate = (stars: number) => {
    setRating(stars);
    setTimeout(() => {
      if (Router.currentScene() === 'feedbackReminder')
        Router.open('feedback', { booking, rating: stars });
    }, MOMENT);
  };

  // Maps visibility to a downward shift: 0 gives the scaled 250, 0.5 gives half of it and 1 gives
  // none. The shift is larger than the panel's minimum height, also scaled, of 180.
  const translateY = visibility.interpolate({
    inputRange: [0, 1],
    outputRange: [moderateScale(250), 0],
  });
  return (
    <LightBoxModal backgroundColor="transparent" onEscape={close}>
      <View style={styles.page}>
        <Animated.View style={[styles.panel, { transform: [{ translateY }] }]}>
          <SafeAreaView edges={['bottom']} style={styles.rows}>
            <Row label="LANGUAGE">{shownLanguage(booking.language_name)}</Row>
            <Row label="DATE_AND_TIME">{booking.due}</Row>
            <Row label="NAME">{otherSide(booking, me)?.name}</Row>
            <View style={styles.row}>
              <Text style={styles.label}>{`${get('FEEDBACK')}:`}</Text>
              <Stars rating={rating} label={get('FEEDBACK')} onRate={rate} />
            </View>
            <PressArea accessibilityLabel={get('CLOSE')} onPress={decline} style={styles.close}>
              <Icon name="close" size={24} color={theme.colors.white} />
            </PressArea>
          </SafeAreaView>
        </Animated.View>
      </View>
    </LightBoxModal>
  );
}

/**
 * The extra right padding keeps long values from running under the close button. The stars' row
 * uses the plain row style without it.
 */
const Row = ({ label, children }: { label: TextKey; children?: string | null }) => (
  <View style={[styles.row, styles.besideClose]}>
    <Text style={styles.label}>{`${get(label)}:`}</Text>
    <Text style={styles.value}>{children}</Text>
  </View>
);

const { colors, fonts } = theme;

/**
 * The page clips the panel while it is shifted below the edge. With the padding of `rows`, text
 * beside the button ends 16 + 44 = 60 from the right, while the button reaches 10 + 44 = 54, which
 * leaves a gap of 6.
 */
const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'flex-end', overflow: 'hidden' },
  panel: { minHeight: moderateScale(180), backgroundColor: colors.light },
  rows: { ...centeredFrame, padding: 16, gap: 6 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  besideClose: { paddingRight: 44 },
  label: { minWidth: moderateScale(116), color: colors.darkGray },
  value: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  close: {
    position: 'absolute',
    top: 10,
    right: 10,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.danger,
  },
});
