import type { Database } from '../../server/core/database.ts'
import { findStudentByUser } from '../../server/database/practice/runs.ts'
import { getStudentRecords } from '../../server/programme/studentRecords.ts'
import { pageList } from '../support/pageList.ts'

function posterOfHomework(db: Database) {
  const student = findStudentByUser(db, 401, 1001)!
  const { id, details } = getStudentRecords(db, student).find(({ type }) => type === 'COURSE')!
  const record = `activityId=401&studentId=${student.id}&recordId=${id}&recordType=COURSE`
  return `/pages/home/picturePage/PicturePage?postId=${details.circlePostId}&${record}`
}

export default pageList([
  { address: '/pages/home/picturePage/PicturePage?postId=90003', shows: '糖糖画的睡前四格图' },
  { address: posterOfHomework, shows: '课程日期：' },
  { address: '/pages/home/courseDetail/CourseDetail?courseId=2001', shows: /睡前一小时，先让家慢下来.*学员作业/s },
  { address: '/pages/home/imageAndTextDetails/ImageAndTextDetails?articleId=4001', shows: /先看精神.*用户留言/s },
  {
    address: '/pages/practicalUser/previousReview/courseDetail/index?courseId=4008&title=学员故事',
    shows: /学员故事.*客厅也能跑起来/s,
  },
  { address: '/pages/home/audioDetail/audioDetail?audioId=3003', shows: /听懂孩子的情绪.*音频简介/s },
  { address: '/pages/home/publicLectureDetail/PublicLectureDetail?publicLectureId=5001', shows: '主讲人: ' },
  { address: '/pages/home/videodDetail/videodDetail?videoId=6002', shows: /讲师介绍.*内容简介/s },
  { address: '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101', shows: /四块基石.*学员作业/s },
  { address: '/pages/home/childrenDayDetail/ChildrenDayDetail?courseId=2201', shows: /捣蛋鬼.*学员作业/s },
  { address: '/pages/home/zarvicTraining/ZarvicTraining', shows: '明亮眼睛训练营' },
  { address: '/pages/home/zarvicTrainingIntro/ZarvicTrainingIntro?id=1', shows: '怎么学' },
  { address: '/pages/home/zarvicTrainingList/ZarvicTrainingList?id=1', shows: 'Zarvic积分：10' },
  {
    address: '/pages/home/zarvicTrainingDetail/ZarvicTrainingDetail?id=7001&trainingId=1',
    shows: /今晚的三步.*热门评论/s,
  },
  { address: '/pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer?id=7002&trainingId=1', shows: '收起电视和手机' },
  { address: '/pages/home/MonthlyFocusDetail/MonthlyFocusDetail?type=course', shows: /热门课程 TOP50.*人学习/s },
  {
    address: '/pages/home/replyMessage/replyMessage?id=2001&type=course&teacher=1',
    shows: '0/5000',
    records: { messageTitle: '写作业' },
  },
])
