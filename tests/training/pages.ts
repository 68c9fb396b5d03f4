import { pageList } from '../support/pageList.ts'

export default pageList([{ address: '/pages/profile/teacherAssistants/TeacherAssistants?type=ticket', shows: '林慧' }])
