/** The endpoints that the app calls when it starts. */

import { defineEndpoints } from '../core/endpoints'
import { defineTable } from '../core/database'
import { getAppRelease } from '../database/start/release'

/**
 * The ids under which the push service reaches the users' phones, by the id of the user. The mock server stores them,
 * but sends no push messages.
 */
const getPushClientIds = defineTable(() => new Map<number, string>())

export default defineEndpoints({
  /** The app only reports that it has started. */
  userFiring: () => null,

  /** Whether the app has a tab for the learning circle. */
  getNavigationBar: ({ db }) => ({ learningCircle: getAppRelease(db).hasLearningCircle }),

  /** The latest version for iPhones. */
  getUpgradeInfo: ({ db }) => ({
    iosUpgradeInfo: JSON.stringify({ version: getAppRelease(db).iosVersion }),
  }),

  /** Stores the id under which the push service reaches the user's phone. */
  saveMemberCid: ({ requireUser, fields, db }) => {
    getPushClientIds(db).set(requireUser().userId, fields.userCid)
  },

  /** Whether there is a newer version of the app, and where to download it. */
  '/member/getAppUpdateAddress': {
    unsigned({ fields, db }) {
      const { versionCode, downloadUrls } = getAppRelease(db)
      const hasUpdate = Number(fields.code) < versionCode
      const downloadUrl = fields.source === 'I' ? downloadUrls.ios : downloadUrls.android
      return { update: hasUpdate, address: hasUpdate ? downloadUrl : '' }
    },
  },
})
