import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/home/curriculum/Curriculum?columnId=11', shows: '怕黑的孩子需要什么' },
  { address: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', shows: /更新到5讲.*家里的小药箱/s },
])
