/*
 * Loads the received feedback and shows it as a list of tiles, with loading, error and empty
 * states. The same `load` serves the opening of the scene and the pull to refresh.
 */
import { useState } from 'react';
import { RecordList, SceneFrame, useLoadOnReturn } from '@/components';
import { get } from '@/i18n';
import { FeedbackTile } from '@/screens/bookings/card';
import { FeedbackService, type ReceivedFeedback } from '@/store/feedbacks';

const renderFeedback = (item: ReceivedFeedback) => (
  <FeedbackTile booking={item.booking} item={item} />
);
/**
 * Gives the state its element type, which a bare `[]` would not.
 */
const noFeedback: ReceivedFeedback[] = [];

/** The feedback that the user has received, newest first. */
export function Feedbacks() {
  const [received, setReceived] = useState(noFeedback);
  const [isLoading, setLoading] = useState(true);
  const [failure, setFailure] = useState('');
  // A failure leaves the earlier records in place and sets only the message, which the next
  // success clears. The last `then` follows the `catch`, so loading ends after both outcomes.
  const load = () =>
    FeedbackService.allFeedbacks()
      .then(({ feedback }) => {
        setReceived(feedback);
        setFailure('');
      })
      .catch(() => setFailure(get('NETWORK_ERROR')))
      .then(() => setLoading(false));
  useLoadOnReturn(() => void load());
  const refresh = () => {
    setLoading(true);
    void load();
  };
  return (
    <SceneFrame>
      <RecordList
        items={received}
        renderItem={renderFeedback}
        isLoading={isLoading}
        onRefresh={refresh}
        error={failure}
        emptyText={get('NO_DATA')}
        emptyIcon="star-outline"
      />
    </SceneFrame>
  );
}
