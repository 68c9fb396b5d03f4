import { drawCropExample, drawProfileShade, drawWechatIdExample } from './account'
import { annualReportPictures } from './annualReport'
import { campaignPictures } from './campaigns'
import { drawHonorCertificate, drawLicense } from './certificates'
import { drawListeningFamily } from './people'
import { drawHandPortions } from './portions'
import { drawProgrammeLogo } from './programme'
import { selfCheckPictures } from './selfCheck'
import { drawEmptyState, drawMaintenancePicture, drawPageBackground } from './standardPictures'
import { drawCover } from './topicPictures'
import { topics } from './topics'

/**
 * Pictures that are selected by their path. For all others, `drawPicture` guesses from the words in the path what they
 * show.
 *
 * The key consists of the last folder and the name of the file, in lower case, with hyphens, and without a number at
 * the end or the suffix `_new`. For example, `/static/annual/bg_one_2023.png` is `annual/bg-one`. The function receives
 * that number, but only the poster of the annual report uses it. This is a `Map` because a path can also contain a name
 * such as `constructor`, which every object has.
 */
export const specialPictures = new Map<string, (number: number) => string>(
  Object.entries({
    ...annualReportPictures,
    ...campaignPictures,
    ...selfCheckPictures,

    // The login, and the page about maintenance.
    'icon/app-bind-wechat': drawListeningFamily,
    'icon/app-login': drawListeningFamily,
    'icon/applet-auth': drawListeningFamily,
    'icon/system': drawMaintenancePicture,

    // Covers and backgrounds.
    'home/activity': () => drawCover(topics.growth, 1),
    'home/activity-bg': () => drawPageBackground('blue'),
    'home/bg': () => drawPageBackground('blue'),
    'home/health-package-bg': () => drawPageBackground('blue'),
    'home/health-package-button': () => drawCover(topics.family, 1),
    'growth/zeng': () => drawPageBackground('orange'),

    'diet/portions': drawHandPortions,

    // The class programme and its certificates.
    'zarvic/brand-logo': drawProgrammeLogo,
    'zarvic/license': () => drawLicense(), // without the student's name
    'diploma/certificate': drawHonorCertificate,

    // The user's account.
    'mine/shade': drawProfileShade,
    'mine/example': drawCropExample,
    'profile/wx-bg': drawWechatIdExample,

    // Empty lists.
    'mine/address': () => drawEmptyState('house-with-garden'),
    'mine/noticket': () => drawEmptyState('ticket'),
    'offline/ticket-empty': () => drawEmptyState('ticket'),
    'practical/avatar': () => drawEmptyState('busts-in-silhouette'),
    'practical/no-diploma': () => drawEmptyState('graduation-cap'),
    'shop/cart-empty': () => drawEmptyState('shopping-cart'),
    'shop/order-empty': () => drawEmptyState('receipt'),
    'small-target/no-target': () => drawEmptyState('bullseye'),
    'study-circle/no-follow': () => drawEmptyState('heart-hands'),
  }),
)
