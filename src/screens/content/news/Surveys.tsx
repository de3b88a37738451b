import { StyleSheet } from 'react-native';
import {
  Icon,
  ListItem,
  RecordList,
  SceneFrame,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import { isToAnswer } from '@/store/user/issues';
import type { Survey } from '@/store/user/records';

const renderSurvey = (survey: Survey) => <SurveyRow survey={survey} />;

export function Surveys() {
  const { surveys, isFetching } = useStore(({ user: { userDetails, isFetching } }) => ({
    surveys: userDetails?.survey,
    isFetching,
  }));
  const { getUserDetails } = useActions(user);
  useLoadOnReturn(getUserDetails);
  return (
    <SceneFrame>
      <RecordList
        items={(surveys ?? []).filter(isToAnswer)}
        renderItem={renderSurvey}
        isLoading={isFetching}
        onRefresh={getUserDetails}
        error={useLoadFailure('USER_GET_USER_DETAILS')}
        emptyText={get('NO_AVAILABLE_SURVEYS')}
        emptyIcon="checkbox-outline"
      />
    </SceneFrame>
  );
}

const SurveyRow = ({ survey }: { survey: Survey }) => {
  const open = () => {
    CrashReporter.logScreenWithAction('Open Survey');
    Router.open('survey', { survey });
  };
  return (
    <ListItem
      title={survey.title}
      subTitle={`${get('ENDED_AT')} ${dateText(survey.end_date, 'll')}`}
      onPress={open}
      listItemContainerStyle={styles.row}
      listItemTitleStyle={styles.title}
      listItemSubTitleStyle={styles.gray}
      renderLeftComponent={() => (
        <Icon name="document-text-outline" size={24} color={theme.colors.primary} />
      )}
      renderRightComponent={() => (
        <Icon name="chevron-forward" size={18} color={theme.colors.iron} />
      )}
    />
  );
};

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  title: { color: colors.dusky, fontFamily: fonts.medium },
  gray: { color: colors.darkGray },
});
