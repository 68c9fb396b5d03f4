import type { World } from '../../server/core/world.ts'
import { studentIn } from '../../server/practice/runs.ts'
import { recordsOf } from '../../server/programme/records.ts'
import { pageList } from '../support/pageList.ts'

function posterOfHomework(world: World) {
  const student = studentIn(world, 401, 1001)!
  const { id, details } = recordsOf(world, student).find(({ type }) => type === 'COURSE')!
  const record = `activityId=401&studentId=${student.id}&recordId=${id}&recordType=COURSE`
  return `/pages/home/picturePage/PicturePage?postId=${details.circlePostId}&${record}`
}

export default pageList([
  { address: '/pages/home/picturePage/PicturePage?postId=90003', shows: '糖糖画的睡前四格图' },
  { address: posterOfHomework, shows: '课程日期：' },
  { address: '/pages/home/courseDetail/CourseDetail?courseId=2001', shows: /睡前一小时，先让家慢下来.*学员作业/s },
  {
    address: '/pages/home/replyMessage/replyMessage?id=2001&type=course&teacher=1',
    shows: '0/5000',
    records: { messageTitle: '写作业' },
  },
])
