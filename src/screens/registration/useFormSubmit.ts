import equal from 'fast-deep-equal';
import { useRef } from 'react';
import type { ServiceError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { closeIfInFront, isRejectedByServer, settled, showMessage, useRunOnce } from '@/store/kit';

type SubmitOptions = {
  /** Called if a response was lost, to check whether the server has saved the form. */
  wasSaved?: () => Promise<boolean>;
  /**
   * The sent data. After a lost response, `wasSaved` only counts as a success if the user hasn't
   * changed the data since.
   */
  request?: object;
  /** Called on success, before the form closes. */
  onDone?: () => void;
  onFailure?: (failure: ServiceError) => void;
};

const warn = ({ message }: ServiceError) => showMessage('warning', message);

/** Sends a form. If a response was lost, checks whether the form was saved. */
export function useFormSubmit() {
  const { isRunning: isSending, runOnce } = useRunOnce();
  const hasLostResponse = useRef(false);
  const unconfirmedRequests = useRef<unknown[]>([]);

  const sendOrCheckIfSaved = async (
    sendRequest: () => Promise<unknown>,
    { wasSaved, request }: SubmitOptions,
  ) => {
    const result = await settled(sendRequest)();
    if (result.ok || !wasSaved) return result;
    if (!isRejectedByServer(result.failure)) {
      hasLostResponse.current = true;
      unconfirmedRequests.current.push(request);
    }
    if (!hasLostResponse.current) return result;

    const check = await settled(wasSaved)();
    if (!check.ok) return result;
    if (!check.data) {
      unconfirmedRequests.current = [];
      return result;
    }
    // After a lost response, the server may have saved an earlier version of the form. This is only
    // a success if the user hasn't changed the form since.
    const isSameData = unconfirmedRequests.current.every((each) => equal(each, request));
    return isSameData ? check : result;
  };

  /** Returns whether the form was sent and closed. */
  const send = async (
    sendRequest: () => Promise<unknown>,
    { onDone, onFailure = warn, ...verification }: SubmitOptions,
  ) => {
    const scene = Router.sceneId();
    const result = await runOnce(() => sendOrCheckIfSaved(sendRequest, verification));
    if (!result) return false;
    if (!result.ok) {
      onFailure(result.failure);
      return false;
    }
    onDone?.();
    return closeIfInFront(scene);
  };
  return { isSending, send };
}
