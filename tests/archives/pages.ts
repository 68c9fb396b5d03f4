import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/profile/postHouse/PostHouse', shows: '档案管理' },
  { address: '/pages/profile/volunteerInvite/VolunteerInvite?promoteId=1001', shows: '申请成为志愿者', user: 2 },
  { address: '/pages/profile/volunteerInfo/VolunteerInfo', shows: '浙江省 杭州市' },
  { address: '/pages/profile/volunteerNumber/VolunteerNumber', shows: '13700002050' },
  { address: '/pages/profile/fileManage/FileManage', shows: '32份' },
  { address: '/pages/profile/consultantInfo/ConsultantInfo?userId=601', shows: '1972-01-01' },
  { address: '/pages/profile/fileList/FileList?userId=601&name=王晓梅', shows: /\d\d:\d\d:\d\d/ },
  { address: '/pages/profile/fileDetail/FileDetail?id=60100', shows: '睡前的顺序' },
  { address: '/pages/profile/addFile/AddFile', shows: '哪个阶段' },
])
