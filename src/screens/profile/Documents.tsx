import { useEffect, useEffectEvent, useState } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  createForm,
  EmptyState,
  Icon,
  LightBoxModal,
  LoadFailure,
  PressArea,
  SceneFrame,
  SinglePicker,
  Spinner,
  StrongButton,
  Text,
  TrashButton,
  useDraft,
  useField,
  useFileViewer,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import type { MediaRecord, MediaSource } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { rememberAccount } from '@/store/kit/account';
import { settled } from '@/store/kit/requests';
import { recordsIn } from '@/store/kit/responses';
import { showMessageDelayed } from '@/store/kit/messages';
import { useRunOnce } from '@/store/kit/useRunOnce';
import { documents as requests, type StagedDocument } from '@/store/user/papers';

/** A document on the server. */
type UploadedDocument = {
  id: number;
  name: string | null;
  display_name: string | null;
  path: string;
  type: string | null;
};

/** The interpreter's documents: those on the server, and new ones to upload. */
export function ProfileFileUpload() {
  const { uploaded, staged, isBusy, error, load, stage, unstage, upload, remove } = useDocuments();
  const { isOpening, open } = useFileViewer();
  const [isChoosing, setChoosing] = useState(false);
  const types = documentTypes.map(({ value, label }) => ({ value, label: get(label) }));

  const pick = (type: string) => {
    setChoosing(false);
    Router.open('documentPickerModal', {
      callback: (file: MediaRecord, source: MediaSource) => stage(file, source, type),
    });
  };

  return (
    <LightBoxModal>
      <SceneFrame isSending={isBusy && staged.length > 0}>
        <ScrollView contentContainerStyle={styles.page}>
          <PressArea
            accessibilityLabel={get('UPLOAD_DOCUMENT')}
            style={styles.add}
            onPress={() => setChoosing(true)}
          >
            <Text tag="h3" style={styles.addText}>
              {get('UPLOAD')}
            </Text>
            <Icon name="add" size={28} color={colors.primary} />
          </PressArea>
          {staged.map((document, index) => (
            <View key={index} style={styles.row}>
              {document.fileType?.includes('image') ? (
                <Image source={{ uri: document.fileURL }} style={styles.thumbnail} />
              ) : (
                <View style={styles.thumbnail}>
                  <Icon name="document-text" size={28} color={colors.primary} />
                </View>
              )}
              <View style={styles.words}>
                <Text style={styles.name}>{document.fileName}</Text>
                <Text tag="h5" style={styles.note}>
                  {types.find(({ value }) => value === document.type)?.label}
                </Text>
              </View>
              <TrashButton name={document.fileName} onPress={() => unstage(document)} />
            </View>
          ))}
          {staged.length > 0 && (
            <StrongButton
              iconName="cloud-upload"
              iconPosition="center"
              title={get('UPLOAD')}
              containerStyle={styles.upload}
              onPress={upload}
            />
          )}
          <LoadFailure reason={error} onRetry={load} />
          {uploaded?.length === 0 && !staged.length && (
            <EmptyState icon="documents-outline" text={get('NO_DATA')} />
          )}
          {!!uploaded?.length && (
            <Text tag="h3" role="heading" style={styles.heading}>
              {get('DOCUMENTS_UPLOADED')}
            </Text>
          )}
          {uploaded?.map((document) => (
            <View key={document.id} style={styles.row}>
              <PressArea
                accessibilityLabel={document.display_name ?? ''}
                style={styles.words}
                onPress={() => {
                  CrashReporter.logScreenWithAction('Open Translator Document');
                  open(document);
                }}
              >
                <Text tag="h3" style={styles.name}>
                  {document.display_name}
                </Text>
                <Text tag="h5" style={styles.note}>
                  {document.name?.split('.')[0]}
                </Text>
              </PressArea>
              <TrashButton
                name={document.display_name}
                onPress={() =>
                  askFirst(get('DELETE_THIS_ATTACHMENT'), () => remove(document), {
                    yes: get('DELETE'),
                    no: get('CANCEL'),
                    isDestructive: true,
                  })
                }
              />
            </View>
          ))}
        </ScrollView>
        <SinglePicker
          visible={isChoosing}
          title={get('DOCUMENT_TYPE')}
          options={types}
          initialValue={types[0]}
          fullHeight={false}
          color={colors.primary}
          animationType="fade"
          callbackSelectedValue={({ value }) => pick(value)}
          callbackCancel={() => setChoosing(false)}
        />
        <Spinner visible={isBusy || isOpening} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const documentTypes = [
  { value: '1', label: 'TRAINING_DOC' },
  { value: '2', label: 'POLICE_DOC' },
  { value: '3', label: 'CONTRACT_DOC' },
  { value: '0', label: 'OTHER_DOC' },
];

/** The delay before a message, so that the spinner has faded out. */
const SPINNER_FADE_MS = 100;

type Fields = {
  staged: StagedDocument[];
  /** The documents on the server before the last upload. Used to find out which ones are new. */
  known?: UploadedDocument[];
};

const empty: Fields = { staged: [], known: undefined };

function useDocuments() {
  const [uploaded, setUploaded] = useState<UploadedDocument[]>();
  const { form } = useDraft('documents', () => createForm(empty));
  const staged = useField(form, (fields) => fields.staged);
  const { isRunning: isBusy, runOnce } = useRunOnce();
  const [error, setError] = useState<string>();

  const loadDocuments = async () => {
    const documents = recordsIn<UploadedDocument>(await requests.getTranslatorDocuments());
    setError(undefined);
    setUploaded(documents);
    return documents;
  };

  /** Runs an operation under a spinner, and shows its error. */
  const runWithSpinner = async (steps: () => Promise<unknown>) => {
    const isSameAccount = rememberAccount();
    const result = await runOnce(settled(steps));
    if (!result || result.ok || !isSameAccount()) return;
    showMessageDelayed('warning', result.failure.message, { wait: SPINNER_FADE_MS });
  };

  // If the documents can't be loaded, show a simple message instead of the server's technical one.
  const reload = () => loadDocuments().catch(() => setError(get('NETWORK_ERROR')));
  const load = () => void runWithSpinner(reload);
  const start = useEffectEvent(load);
  useEffect(() => start(), []);

  /**
   * The documents that are new on the server since the last call. Empty if the earlier list is
   * unknown.
   */
  const loadNewDocuments = async () => {
    const { known } = form.get();
    const now = await loadDocuments();
    form.set({ known: now });
    return known ? now.filter(({ id }) => known.every((each) => each.id !== id)) : [];
  };

  /**
   * Removes the uploaded documents from the form, and returns the others. An upload whose response
   * was lost may have succeeded: a retry must not upload its documents twice.
   */
  const dropUploaded = async () => {
    const current = form.get().staged;
    const remaining = notUploaded(
      current,
      current.some(requests.isUnconfirmed) ? await loadNewDocuments() : [],
    );
    form.set({ staged: remaining });
    return remaining;
  };

  const upload = () =>
    void runWithSpinner(async () => {
      const isSameAccount = rememberAccount();
      const toUpload = await dropUploaded();
      // Remember which documents exist already. An older one with the same name must not be taken
      // for an uploaded one.
      form.set({ known: await loadDocuments().catch(() => uploaded) });
      try {
        await requests.uploadDocuments(toUpload);
      } catch (failure) {
        if ((await dropUploaded().catch(() => toUpload)).length) throw failure;
      }
      form.set(empty);
      if (isSameAccount()) showMessageDelayed('success', get('SUCCESS'), { wait: SPINNER_FADE_MS });
      // Reload the list last: the upload counts as a success even if reloading fails.
      await reload();
    });

  const remove = (document: UploadedDocument) =>
    void runWithSpinner(async () => {
      try {
        await requests.deleteTranslatorDocument(document);
      } catch (failure) {
        const now = await loadDocuments().catch(() => [document]);
        if (now.some(({ id }) => id === document.id)) throw failure;
      }
      setUploaded((before) => before?.filter(({ id }) => id !== document.id));
      await loadDocuments().catch(() => {});
    });

  return {
    uploaded,
    staged,
    error,
    isBusy,
    load,
    upload,
    remove,
    stage(file: MediaRecord, source: MediaSource, type: string) {
      const { uri, type: fileType = null, fileName, name = '' } = file;
      if (!uri) return;
      const document = {
        fileURL: uri,
        fileName: source === 'camera' ? `camera_${randomName()}` : (fileName ?? name),
        fileType,
        type,
      };
      form.set({ staged: [...form.get().staged, document] });
    },
    unstage: (document: StagedDocument) =>
      form.set({ staged: form.get().staged.filter((each) => each !== document) }),
  };
}

/** A file name of five random digits and lower-case letters. */
const randomName = () =>
  Array.from({ length: 5 }, () => Math.floor(Math.random() * 36).toString(36)).join('');

/**
 * The documents that still have to be uploaded: those without a new document of the same name on
 * the server. If two have the same name, the server must have two new ones.
 */
const notUploaded = (staged: StagedDocument[], newDocuments: UploadedDocument[]) => {
  const unmatched = [...newDocuments];
  /**
   * Whether one of the new documents on the server has the name of this one. Each of them is
   * matched only once.
   */
  const matchDocument = ({ fileName }: StagedDocument) => {
    const index = unmatched.findIndex((each) => [each.name, each.display_name].includes(fileName));
    if (index < 0) return false;
    unmatched.splice(index, 1);
    return true;
  };
  const confirmed = staged.filter(requests.isUploaded);
  confirmed.forEach(matchDocument);
  return staged.filter(
    (each) => !confirmed.includes(each) && !(requests.isUnconfirmed(each) && matchDocument(each)),
  );
};

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  add: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 64,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  addText: { flex: 1, color: colors.primary, fontFamily: fonts.bold },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 72,
    paddingVertical: 6,
    paddingLeft: 20,
    paddingRight: 8,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  thumbnail: {
    width: 60,
    height: 60,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.light,
  },
  words: { flex: 1, alignSelf: 'stretch', justifyContent: 'center', gap: 2 },
  name: { color: colors.dusky, fontFamily: fonts.medium },
  note: { color: textColor.dark },
  upload: { marginHorizontal: 20, marginVertical: 16 },
  heading: {
    paddingTop: 24,
    paddingBottom: 8,
    paddingHorizontal: 20,
    color: colors.primary,
    fontFamily: fonts.bold,
  },
});
