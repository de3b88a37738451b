/*
 * Supplies the component showcase with a single example that draws the tile three times, for
 * ratings of 5, 3 and 1. The kind of booking changes too: on site by default, then a text
 * translation, then a phone booking.
 */
import { View } from 'react-native';
import type { Example } from '@/components/showcase';
import { FeedbackTile } from '..';
import { makeBooking } from '../testing/bookings';

const text_translation = { id: 1, from_language: 'Somaliska', to_language: 'Svenska' };
/**
 * Holds the author for all three tiles; each adds its own rating.
 */
const review = { review_from_id: 201, review_from: { id: 201, name: 'Samira Haddad' } };

export default [
  {
    title: 'Each colour of the star; a customer sees who wrote it',
    render: () => (
      <View>
        <FeedbackTile booking={makeBooking()} item={{ ...review, rating: 5 }} />
        <FeedbackTile
          booking={makeBooking({ type: 'text_translation', text_translation })}
          item={{ ...review, rating: 3 }}
        />
        <FeedbackTile
          booking={makeBooking({
            type: 'phone',
            due: '2027-11-30 08:15:00',
            language_name: 'Kurdiska (nordkurdiska, kurmanji, badini)',
          })}
          item={{ ...review, rating: 1 }}
        />
      </View>
    ),
  },
] satisfies Example[];
