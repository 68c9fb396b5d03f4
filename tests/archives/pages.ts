import { pageList } from '../support/pageList.ts'

export default pageList([
  { path: '/pages/profile/postHouse/PostHouse', expectedText: '档案管理' },
  {
    path: '/pages/profile/volunteerInvite/VolunteerInvite?promoteId=1001',
    expectedText: '申请成为志愿者',
    user: 'customer',
  },
  { path: '/pages/profile/volunteerInfo/VolunteerInfo', expectedText: '浙江省 杭州市' },
  { path: '/pages/profile/volunteerNumber/VolunteerNumber', expectedText: '13700002050' },
  { path: '/pages/profile/fileManage/FileManage', expectedText: '32份' },
  { path: '/pages/profile/consultantInfo/ConsultantInfo?userId=601', expectedText: '1972-01-01' },
  { path: '/pages/profile/fileList/FileList?userId=601&name=王晓梅', expectedText: /\d\d:\d\d:\d\d/ },
  { path: '/pages/profile/fileDetail/FileDetail?id=60100', expectedText: '睡前的顺序' },
  { path: '/pages/profile/addFile/AddFile', expectedText: '哪个阶段' },
])
