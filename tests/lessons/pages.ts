/**
 * The pages of lessons, with a text of each. Most texts are the beginning of the lesson and a heading below it. The ids
 * are those of the seed data.
 */

import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { findStudentByUser } from '../../server/database/practice/activities.ts'
import { PROGRAMME_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { getSubmittedWork } from '../../server/programme/submittedWork.ts'
import { definePages } from '../support/definePages.ts'

/**
 * The student and the homework are both looked up in this activity. To use another one, the seed
 * data must contain homework of `main` there as well.
 */
const ACTIVITY_ID = PROGRAMME_ACTIVITY_ID.CURRENT

/** Returns the path of the poster for homework that the user `main` has written in the class programme. */
function getHomeworkPosterPath(db: Database) {
  // The path depends on ids that are only known once there is a database, so it is computed from
  // `db` and not written down like the others.
  const { userId } = getSeedUser(db, 'main')
  const student = findStudentByUser(db, ACTIVITY_ID, userId)!
  // Takes the first homework of this type. The `!` relies on the seed data: without such a record,
  // reading its details throws, and no path is returned.
  const homework = getSubmittedWork(db, student).find(({ type }) => type === 'COURSE')!
  // The post and the record must belong together, because the poster page only shows homework if
  // the record from the server names the same post.
  const query = new URLSearchParams({
    postId: String(homework.details.circlePostId),
    activityId: String(ACTIVITY_ID),
    studentId: String(student.id),
    recordId: String(homework.id),
    recordType: 'COURSE',
  })
  return `/pages/home/picturePage/PicturePage?${query}`
}

/**
 * `getHomeworkPosterPath` is passed without being called, since it needs the database. In the
 * patterns, the flag `s` lets `.*` run across line breaks, so both texts must appear, in this
 * order. A `\S` after a label makes sure that a value follows it.
 */
export default definePages([
  { path: '/pages/home/picturePage/PicturePage?postId=90003', expectedText: '糖糖画的睡前四格图' },
  { path: getHomeworkPosterPath, expectedText: /课程日期：\S/ },
  { path: '/pages/home/courseDetail/CourseDetail?courseId=2001', expectedText: /睡前一小时，先让家慢下来.*学员作业/s },
  { path: '/pages/home/imageAndTextDetails/ImageAndTextDetails?articleId=4001', expectedText: /先看精神.*用户留言/s },
  {
    path: '/pages/practicalUser/previousReview/courseDetail/index?courseId=4008&title=学员故事',
    expectedText: /学员故事.*客厅也能跑起来/s,
  },
  { path: '/pages/home/audioDetail/audioDetail?audioId=3003', expectedText: /听懂孩子的情绪.*音频简介/s },
  { path: '/pages/home/publicLectureDetail/PublicLectureDetail?publicLectureId=5001', expectedText: /主讲人: \S/ },
  { path: '/pages/home/videodDetail/videodDetail?videoId=6002', expectedText: /讲师介绍.*内容简介/s },
  { path: '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101', expectedText: /四块基石.*学员作业/s },
  { path: '/pages/home/childrenDayDetail/ChildrenDayDetail?courseId=2201', expectedText: /捣蛋鬼.*学员作业/s },
  { path: '/pages/home/zarvicTraining/ZarvicTraining', expectedText: '明亮眼睛训练营' },
  { path: '/pages/home/zarvicTrainingIntro/ZarvicTrainingIntro?id=1', expectedText: '怎么学' },
  { path: '/pages/home/zarvicTrainingList/ZarvicTrainingList?id=1', expectedText: 'Zarvic积分：10' },
  {
    path: '/pages/home/zarvicTrainingDetail/ZarvicTrainingDetail?id=7001&trainingId=1',
    expectedText: /今晚的三步.*热门评论/s,
  },
  {
    path: '/pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer?id=7002&trainingId=1',
    expectedText: '收起电视和手机',
  },
  { path: '/pages/home/MonthlyFocusDetail/MonthlyFocusDetail?type=course', expectedText: /热门课程 TOP50.*人学习/s },
  {
    path: '/pages/home/replyMessage/replyMessage?id=2001&type=course&teacher=1',
    expectedText: '0/5000', // The character counter of the empty form.
    localStorage: { messageTitle: '写作业' },
  },
])
