/** The pages of the catalogue. `tests/everyPage` opens each of them. Ids and texts are from the seed data. */

import { definePages } from '../support/definePages.ts'

/**
 * Each entry pairs a path, with the query the page needs, with a text that must appear there. A
 * pattern stands in where the exact text may vary: `\d+` accepts whatever number of rows the page
 * counts, and the `s` flag lets `.*` run across line breaks between two texts. `user` and
 * `localStorage` are set only for entries that need them. The search page starts with three
 * earlier searches, and 睡眠作息 is not among them, so that text has to come from elsewhere on the
 * page.
 */
export default definePages([
  { path: '/pages/home/curriculum/Curriculum?columnId=11', expectedText: '怕黑的孩子需要什么' },
  { path: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', expectedText: /更新到5讲.*家里的小药箱/s },
  { path: '/pages/home/famousTeacherColumn/famousTeacherColumn', expectedText: '顾以宁' },
  { path: '/pages/home/trainerIntroduction/TrainerIntroduction?columnId=21', expectedText: '关于顾以宁' },
  { path: '/pages/home/dayClassList/dayClassList', expectedText: /共\d+条/ },
  { path: '/pages/home/imageAndTextList/imageAndTextList', expectedText: /共\d+条/ },
  { path: '/pages/home/videoList/videoList', expectedText: '三步睡个好觉' },
  { path: '/pages/home/videoList/newVideoList?cateId=104', expectedText: '三步睡个好觉' },
  { path: '/pages/home/publicLecture/PublicLecture', expectedText: '给孩子一双好眼睛' },
  { path: '/pages/home/weeklyNews/WeeklyNews?title=本周上新', expectedText: /共\d+条/ },
  { path: '/pages/home/menu/Menu', expectedText: '成长营' },
  {
    path: '/pages/home/search/Search',
    expectedText: '睡眠作息',
    localStorage: { indexHistory: ['早餐', '发烧', '睡前故事'] },
  },
  { path: '/pages/home/healthPackage/HealthPackage', expectedText: '平衡的饮食：从一顿早餐开始' },
  { path: '/pages/home/childrenPage/ChildrenPage', expectedText: '第一所学校', user: 'learner' },
  { path: '/pages/presentation/Presentation?courseId=2043', expectedText: '立即赠送' },
  { path: '/pages/home/receive/Receive?courseId=2043&promoteId=1001', expectedText: '立即抢读', user: 'learner' },
  { path: '/pages/profile/columnPurchase/ColumnPurchase?type=4&columnId=32', expectedText: '立即购买' },
])
