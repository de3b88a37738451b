import { useState } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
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
  useFileViewer,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import type { MediaRecord, MediaSource } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useDocuments } from './useDocuments';

/** The interpreter's documents for the agency, such as training certificates. */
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
