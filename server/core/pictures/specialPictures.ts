import { drawCropExample, drawProfileShade, drawWechatIdExample } from './account'
import { annualReportPictures } from './annualReport'
import { campaignPictures } from './campaigns'
import { drawDiploma, drawLicense } from './certificates'
import { drawMaintenance, drawProgrammeLogo, drawRoad } from './miscellaneous'
import { drawListeningFamily } from './people'
import { drawPortions } from './portions'
import { selfCheckPictures } from './selfCheck'
import { drawEmojiIcon } from './smallPictures'
import { drawBackdrop, drawCover, drawEmptyState } from './topicPictures'
import { topics } from './topics'

/**
 * Pictures that need a drawing of their own, because the words in their path would lead to a wrong one.
 *
 * The key consists of the last folder and the name of the file, in lower case, with hyphens, and without a number at
 * the end or the suffix `_new`. For example, `/static/annual/bg_one_2023.png` is `annual/bg-one`. The function receives
 * that number.
 */
export const specialPictures = new Map<string, (number: number) => string>(
  Object.entries({
    ...annualReportPictures,
    ...campaignPictures,
    ...selfCheckPictures,

    'icon/app-bind-wechat': drawListeningFamily,
    'icon/app-login': drawListeningFamily,
    'icon/applet-auth': drawListeningFamily,
    'icon/system': drawMaintenance,

    'home/activity': () => drawCover(topics.growth, 1),
    'home/activity-bg': () => drawBackdrop(0),
    'home/bg': () => drawBackdrop(0),
    'home/health-package-bg': () => drawBackdrop(0),
    'home/health-package-button': () => drawCover(topics.family, 1),
    'growth/zeng': () => drawBackdrop(1),
    'diet/portions': drawPortions,

    'zarvic/brand-logo': drawProgrammeLogo,
    'zarvic/learning-route': () => drawRoad({ hasCar: false }),
    'zarvic/learning-route-car': () => drawRoad({ hasCar: true }),
    'exam/route': () => drawRoad({ hasCar: false }),
    'zarvic/license': () => drawLicense(),
    'zarvic/license-v4-template': () => drawLicense(),
    'diploma/certificate': drawDiploma,

    'mine/address': () => drawEmptyState('house-with-garden'),
    'mine/shade': drawProfileShade,
    'mine/example': drawCropExample,
    'profile/wx-bg': drawWechatIdExample,
    'practical/avatar': () => drawEmptyState('busts-in-silhouette'),

    // Icons of menus. The rules would find the same emoji for several entries of a menu.
    'volunteer/file-manage': () => drawEmojiIcon('card-index-dividers'),
    'volunteer/volunteer-invite': () => drawEmojiIcon('love-letter'),
    'volunteer/base-info': () => drawEmojiIcon('identification-card'),
    'volunteer/file-img': () => drawEmojiIcon('memo'),
    'mine/management': () => drawEmojiIcon('memo'),
    'mine/entrance': () => drawEmojiIcon('admission-tickets'),
    'mine/collect': () => drawEmojiIcon('glowing-star'),
    'mine/business-intro': () => drawEmojiIcon('briefcase'),
    'mine/invite-apply': () => drawEmojiIcon('love-letter'),
    'mine/student-list-icon': () => drawEmojiIcon('clipboard'),
    'mine/practice-test': () => drawEmojiIcon('stopwatch'),
    'mine/exam': () => drawEmojiIcon('graduation-cap'),
    'mine/pass-exam': () => drawEmojiIcon('trophy'),
    'mine/fail-exam': () => drawEmojiIcon('open-book'),
    'growth/fan-manage': () => drawEmojiIcon('handshake'),
    'growth/doudou': () => drawEmojiIcon('beans'),
  }),
)
