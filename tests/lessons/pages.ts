import { pageList } from '../support/pageList.ts'

export default pageList([{ address: '/pages/home/courseDetail/CourseDetail?courseId=2001', shows: '留言' }])
