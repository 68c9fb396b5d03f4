/** The pages for volunteers. `tests/everyPage` opens each of them. The texts come from the seed data. */

import { getSeedUser } from '../../server/core/users.ts'
import { definePages } from '../support/definePages.ts'
import { CONSULTEE_ID, ENTRY_ID } from './seedData.ts'

/**
 * An expected text is a string or a pattern. The list of entries, for example, is recognized by
 * any time such as 08:30:00.
 */
export default definePages([
  { path: '/pages/profile/postHouse/PostHouse', expectedText: '档案管理' },
  {
    // A function, because the inviter's id is read from the database. The page opens as the
    // customer, who isn't a volunteer yet and can therefore still apply.
    path: (db) => `/pages/profile/volunteerInvite/VolunteerInvite?promoteId=${getSeedUser(db, 'main').userId}`,
    expectedText: '申请成为志愿者',
    user: 'customer',
  },
  { path: '/pages/profile/volunteerInfo/VolunteerInfo', expectedText: '浙江省 杭州市' },
  { path: '/pages/profile/volunteerNumber/VolunteerNumber', expectedText: '13700002050' },
  { path: '/pages/profile/fileManage/FileManage', expectedText: '32份' },
  { path: `/pages/profile/consultantInfo/ConsultantInfo?userId=${CONSULTEE_ID}`, expectedText: '1972-01-01' },
  { path: `/pages/profile/fileList/FileList?userId=${CONSULTEE_ID}&name=王晓梅`, expectedText: /\d\d:\d\d:\d\d/ },
  { path: `/pages/profile/fileDetail/FileDetail?id=${ENTRY_ID}`, expectedText: '睡前的顺序' },
  { path: '/pages/profile/addFile/AddFile', expectedText: '哪个阶段' },
])
