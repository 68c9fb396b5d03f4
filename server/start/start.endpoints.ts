import { defineEndpoints } from '../core/endpoints'
import { defineTable } from '../core/database'
import { getAppRelease } from '../database/start/release'

/** The app requests these endpoints when it starts. */

/**
 * The id with which the push service finds a user's phone, by the user's id. The mock server sends no push messages.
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
      const platform = fields.source === 'I' ? 'I' : 'A'
      return { update: hasUpdate, address: hasUpdate ? downloadUrls[platform] : '' }
    },
  },
})
