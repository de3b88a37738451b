import { useEffect, useEffectEvent, useState } from 'react';
import { createForm, useDraft, useField, useOnReturn } from '@/components';
import type { MediaRecord, MediaSource } from '@/core/mediaPicker';
import { get } from '@/i18n';
import { rememberAccount } from '@/store/kit/account';
import { createStaleGuard } from '@/store/kit/effects';
import { showMessageDelayed } from '@/store/kit/messages';
import { settled } from '@/store/kit/requests';
import { recordsIn } from '@/store/kit/responses';
import { useRunOnce } from '@/store/kit/useRunOnce';
import { documentRequests, type StagedDocument } from '@/store/user/documents';

type UploadedDocument = {
  id: number;
  name: string | null;
  display_name: string | null;
  path: string;
  type: string | null;
};

type UploadForm = {
  staged: StagedDocument[];
  /**
   * The server's documents before the last upload. If its response is lost, a comparison with the
   * current documents shows which files have arrived.
   */
  uploadedBefore?: UploadedDocument[];
  /**
   * Stored in the form, which stays when the user leaves the screen: after returning, they can't
   * start the same upload again.
   */
  isUploading: boolean;
};

const emptyForm: UploadForm = { staged: [], uploadedBefore: undefined, isUploading: false };

/** Messages open after this delay, when the spinner has faded out. */
const SPINNER_FADE_MS = 100;

/** The interpreter's documents: those on the server, and staged ones that aren't uploaded yet. */
export function useDocuments() {
  const [uploaded, setUploaded] = useState<UploadedDocument[]>();
  const [error, setError] = useState<string>();
  const { form } = useDraft('documents', () => createForm(emptyForm));
  const staged = useField(form, (fields) => fields.staged);
  const isUploading = useField(form, (fields) => fields.isUploading);
  const { isRunning, runOnce } = useRunOnce();
  const [staleGuard] = useState(createStaleGuard);

  const runWithSpinner = async (operation: () => Promise<unknown>) => {
    const isSameAccount = rememberAccount();
    const result = await runOnce(settled(operation));
    if (!result || result.ok || !isSameAccount()) return;
    showMessageDelayed('warning', result.failure.message, { wait: SPINNER_FADE_MS });
  };

  const fetchUploaded = async () => {
    const isLatest = staleGuard.start();
    const documents = recordsIn<UploadedDocument>(await documentRequests.getTranslatorDocuments());
    if (!isLatest()) return documents;
    setError(undefined);
    setUploaded(documents);
    return documents;
  };
  const reload = () => fetchUploaded().catch(() => setError(get('NETWORK_ERROR')));
  const load = () => void runWithSpinner(reload);
  const start = useEffectEvent(load);
  // If the user opens the screen again during an upload, load the list when the upload has ended.
  useEffect(() => {
    if (!isUploading) start();
  }, [isUploading]);
  useOnReturn(() => {
    if (!isRunning && !isUploading) void reload();
  });

  /**
   * Removes staged documents that the server already has: if only the response to their upload was
   * lost, a retry would upload them twice.
   */
  const unstageUploaded = async () => {
    const { staged, uploadedBefore } = form.get();
    let newDocuments: UploadedDocument[] = [];
    if (staged.some(documentRequests.isUnconfirmed)) {
      const current = await fetchUploaded();
      form.set({ uploadedBefore: current });
      if (uploadedBefore) newDocuments = current.filter(({ id }) => !hasId(uploadedBefore, id));
    }
    form.set({ staged: notUploaded(form.get().staged, newDocuments) });
  };

  const uploadStaged = async () => {
    const isSameAccount = rememberAccount();
    await unstageUploaded();
    form.set({ uploadedBefore: await fetchUploaded().catch(() => uploaded) });
    const sent = form.get().staged;
    try {
      await documentRequests.uploadDocuments(sent);
    } catch (failure) {
      await unstageUploaded().catch(() => {});
      if (form.get().staged.some((document) => sent.includes(document))) throw failure;
    }
    // Keep documents that the user has added during the upload.
    const added = form.get().staged.filter((document) => !sent.includes(document));
    form.set({ staged: added, uploadedBefore: undefined });
    if (isSameAccount()) showMessageDelayed('success', get('SUCCESS'), { wait: SPINNER_FADE_MS });
    await reload();
  };

  const upload = () =>
    void runWithSpinner(async () => {
      if (form.get().isUploading) return;
      form.set({ isUploading: true });
      try {
        await uploadStaged();
      } finally {
        form.set({ isUploading: false });
      }
    });

  const remove = (document: UploadedDocument) =>
    void runWithSpinner(async () => {
      try {
        await documentRequests.deleteTranslatorDocument(document);
      } catch (failure) {
        // Only report a failure if the server still has the document: the response may have been
        // lost after the deletion.
        const current = await fetchUploaded().catch(() => [document]);
        if (hasId(current, document.id)) throw failure;
      }
      setUploaded((before) => before?.filter(({ id }) => id !== document.id));
      await fetchUploaded().catch(() => {});
    });

  const stage = (file: MediaRecord, source: MediaSource, type: string) => {
    const { uri, type: fileType = null, fileName, name = '' } = file;
    if (!uri) return;
    const document = {
      fileURL: uri,
      fileName: source === 'camera' ? `camera_${randomName()}` : (fileName ?? name),
      fileType,
      type,
    };
    form.set({ staged: [...form.get().staged, document] });
  };
  const unstage = (document: StagedDocument) =>
    form.set({ staged: form.get().staged.filter((each) => each !== document) });

  const isBusy = isRunning || isUploading;
  return { uploaded, staged, error, isBusy, load, upload, remove, stage, unstage };
}

const hasId = (documents: UploadedDocument[], id: number) =>
  documents.some((document) => document.id === id);

const randomName = () =>
  Array.from({ length: 5 }, () => Math.floor(Math.random() * 36).toString(36)).join('');

/**
 * The staged documents that still have to be uploaded. If the response to an upload was lost, a new
 * document with this name on the server shows that it has arrived.
 */
const notUploaded = (staged: StagedDocument[], newDocuments: UploadedDocument[]) => {
  const unmatched = [...newDocuments];
  /**
   * Finds an uploaded document with the same name, and removes it from `unmatched`: another staged
   * document can have this name, too.
   */
  const takeMatch = ({ fileName }: StagedDocument) => {
    const index = unmatched.findIndex((each) => [each.name, each.display_name].includes(fileName));
    if (index < 0) return false;
    unmatched.splice(index, 1);
    return true;
  };
  staged.filter(documentRequests.isUploaded).forEach(takeMatch);
  return staged
    .filter((document) => !documentRequests.isUploaded(document))
    .filter((document) => !(documentRequests.isUnconfirmed(document) && takeMatch(document)));
};
