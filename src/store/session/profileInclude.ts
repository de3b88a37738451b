import { Config } from '@/core/config';

/** What a profile comes with. */
export const profileInclude = (...more: string[]) =>
  [
    'languages',
    'customer_data',
    'customer_data.department',
    'translator_data',
    'customer_notification_types',
    'translator_notification_setting',
    'translator_customer_types',
    'countries',
    'blacklisted_users.translator',
    'booking_types',
    'survey.survey_question',
    'disallowed_customer_types',
    'slider.slider_slide',
    ...(Config.NEW_NOTIFICATION_PREFERENCE === 'false'
      ? []
      : ['user_notification_preference.template']),
    ...more,
  ].join(',');
