import { drawCropExample, drawProfileShade, drawWechatIdExample } from './account'
import { annualReportPictures } from './annualReport'
import { campaignPictures } from './campaigns'
import { drawHonorCertificate, drawLicense } from './certificates'
import { drawMaintenancePicture, drawProgrammeLogo, drawRoadToHouse } from './miscellaneous'
import { drawListeningFamily } from './people'
import { drawPortions } from './portions'
import { selfCheckPictures } from './selfCheck'
import { drawSmallEmoji } from './smallPictures'
import { drawEmptyState, drawPageBackground } from './standardPictures'
import { drawCover } from './topicPictures'
import { topics } from './topics'

/**
 * Pictures that are selected by their path. For all others, `drawPicture` guesses from the words in the path what they
 * show, but for these pictures the guess would be wrong.
 *
 * The key consists of the last folder and the name of the file, in lower case, with hyphens, and without a number at
 * the end or the suffix `_new`. For example, `/static/annual/bg_one_2023.png` is `annual/bg-one`. The function receives
 * that number. If there is none, it receives a hash of the path.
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

    'diet/portions': drawPortions,

    // The class programme and its certificates.
    'zarvic/brand-logo': drawProgrammeLogo,
    'zarvic/learning-route': () => drawRoadToHouse({ hasCar: false }),
    'zarvic/learning-route-car': () => drawRoadToHouse({ hasCar: true }),
    'exam/route': () => drawRoadToHouse({ hasCar: false }),
    // Without arguments, these are empty templates.
    'zarvic/license': () => drawLicense(),
    'zarvic/license-v4-template': () => drawLicense(),
    'diploma/certificate': drawHonorCertificate,

    // The user's account.
    'mine/address': () => drawEmptyState('house-with-garden'),
    'mine/shade': drawProfileShade,
    'mine/example': drawCropExample,
    'profile/wx-bg': drawWechatIdExample,
    'practical/avatar': () => drawEmptyState('busts-in-silhouette'),

    // Icons of menus. From their paths, several entries of a menu would get the same emoji.
    'volunteer/file-manage': () => drawSmallEmoji('card-index-dividers'),
    'volunteer/volunteer-invite': () => drawSmallEmoji('love-letter'),
    'volunteer/base-info': () => drawSmallEmoji('identification-card'),
    'volunteer/file-img': () => drawSmallEmoji('memo'),
    'mine/management': () => drawSmallEmoji('memo'),
    'mine/entrance': () => drawSmallEmoji('admission-tickets'),
    'mine/collect': () => drawSmallEmoji('glowing-star'),
    'mine/business-intro': () => drawSmallEmoji('briefcase'),
    'mine/invite-apply': () => drawSmallEmoji('love-letter'),
    'mine/student-list-icon': () => drawSmallEmoji('clipboard'),
    'mine/practice-test': () => drawSmallEmoji('stopwatch'),
    'mine/exam': () => drawSmallEmoji('graduation-cap'),
    'mine/pass-exam': () => drawSmallEmoji('trophy'),
    'mine/fail-exam': () => drawSmallEmoji('open-book'),
    'growth/fan-manage': () => drawSmallEmoji('handshake'),
    'growth/doudou': () => drawSmallEmoji('beans'),
  }),
)
