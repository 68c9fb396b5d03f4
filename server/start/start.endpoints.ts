/** What the app requests when it starts. */

import { defineEndpoints } from '../core/endpoints'
import { defineTable } from '../core/database'
import { getAppRelease } from '../database/start/release'

/**
 * By a user's id: the id under which the push service reaches the user's phone. The mock server stores it, but sends no
 * push messages.
 */
const getPushClientIds = defineTable(() => new Map<number, string>())

export default defineEndpoints({
  /** The app only reports that it has started. */
  userFiring: () => null,

  getNavigationBar: ({ db }) => ({ learningCircle: getAppRelease(db).hasLearningCircle }),

  getUpgradeInfo: ({ db }) => ({
    iosUpgradeInfo: JSON.stringify({ version: getAppRelease(db).iosVersion }),
  }),

  saveMemberCid: ({ requireUser, fields, db }) => {
    getPushClientIds(db).set(requireUser().userId, fields.userCid)
  },

  '/member/getAppUpdateAddress': {
    unsigned({ fields, db }) {
      const { versionCode, downloadUrls } = getAppRelease(db)
      const hasUpdate = Number(fields.code) < versionCode
      const downloadUrl = fields.source === 'I' ? downloadUrls.ios : downloadUrls.android
      return { update: hasUpdate, address: hasUpdate ? downloadUrl : '' }
    },
  },
})
