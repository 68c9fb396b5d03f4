/** On a slow network, users tap a button and go back before the server has responded. Then nothing may open any more. */

import { expect, test } from '../support/app.ts'
import { getTopPage, openLink, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

const CASES = [
  { path: '/pages/home/courseDetail/CourseDetail?courseId=2001', button: '写留言', endpoint: 'writeHomeworkBlacklistCheck' },
  { path: profilePage('examRegistration/examGuide/index?id=1'), button: '模拟考试', endpoint: 'practiceCertExamGetPaper' },
  { path: profilePage('offlineInvite/OfflineInvite'), button: '生成海报', endpoint: '' },
]
