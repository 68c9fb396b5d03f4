import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/home/picturePage/PicturePage?postId=90003', shows: '糖糖画的睡前四格图' },
  { address: '/pages/home/courseDetail/CourseDetail?courseId=2001', shows: /睡前一小时，先让家慢下来.*学员作业/s },
  {
    address: '/pages/home/replyMessage/replyMessage?id=2001&type=course&teacher=1',
    shows: '0/5000',
    records: { messageTitle: '写作业' },
  },
])
