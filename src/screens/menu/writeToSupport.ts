import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { appVersion, buildNumber, model, platform, systemVersion } from '@/platform/device';
import { composeMail } from '@/platform/mail';

type Sender = { email?: string; isCustomer: boolean };

/** Starts an e-mail to support that already names the user, the app version and the device. */
export function writeToSupport(sender: Sender) {
  CrashReporter.logScreenWithAction('Reporting issue');
  composeMail({
    recipients: [Config.SUPPORT_EMAIL ?? ''],
    subject: get('EMAIL_SUBJECT'),
    html: mailBody(sender),
  }).catch(showSupportAddress);
}

const platformNames = { ios: 'iOS', android: 'Android', web: 'Web' };

const mailBody = ({ email = '', isCustomer }: Sender) =>
  [
    `<b>${get('DESCRIBE_ISSUE')}:</b>`,
    `${'<br/>'.repeat(4)}${'-'.repeat(30)}<br/>`,
    `${get('EMAIL')}:<b>${email}</b><br/>`,
    `${get('USER_TYPE')}:<b>${get(isCustomer ? 'CUSTOMER' : 'INTERPRETER')}</b><br/><br/>`,
    `${get('PLATFORM')}:<b>${platformNames[platform]}</b><br/>`,
    `Version:<b>${appVersion()}(${buildNumber()})</b><br/>`,
    `OS Version:<b>${systemVersion()}</b><br/>`,
    `${get('DEVICE')}:<b>${model()}</b><br/><br/>`,
    `${get('INCLUDE_ATTACHMENT_MESSAGE')}!`,
  ].join('');

/**
 * Shows the email address of the support. On a device without a mail account, the user can't write
 * from the app.
 */
const showSupportAddress = () =>
  Router.open('notificationModal', {
    notificationType: 'warning',
    title: get('EMAIL_SUBJECT'),
    label: Config.SUPPORT_EMAIL,
    renderButtons: null,
  });
