/*
 * Builds an HTML mail to the support address and opens it for the user to complete. Space for
 * their description comes first, followed by a dashed line and the account, app and device
 * details.
 */
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { appVersion, buildNumber, model, platform, systemVersion } from '@/platform/device';
import { composeMail } from '@/platform/mail';

type Sender = { email?: string; isCustomer: boolean };

/**
 * The parts are joined without a separator, so each line break must be in the markup itself. A
 * missing address leaves its value blank.
 */
const issueMail = ({ email = '', isCustomer }: Sender) =>
  [
    `<b>${get('DESCRIBE_ISSUE')}:</b>`,
    `${'<br/>'.repeat(4)}${'-'.repeat(30)}<br/>`,
    `${get('EMAIL')}:<b>${email}</b><br/>`,
    `${get('USER_TYPE')}:<b>${get(isCustomer ? 'CUSTOMER' : 'INTERPRETER')}</b><br/><br/>`,
    `${get('PLATFORM')}:<b>${platform === 'ios' ? 'iOS' : 'Android'}</b><br/>`,
    `Version:<b>${appVersion()}(${buildNumber()})</b><br/>`,
    `OS Version:<b>${systemVersion()}</b><br/>`,
    `${get('DEVICE')}:<b>${model()}</b><br/><br/>`,
    `${get('INCLUDE_ATTACHMENT_MESSAGE')}!`,
  ].join('');

/** Starts an e-mail to support that says already what support would ask. */
export const reportIssue = (sender: Sender) =>
  composeMail({
    recipients: [Config.SUPPORT_EMAIL ?? ''],
    subject: get('EMAIL_SUBJECT'),
    html: issueMail(sender),
  });
