import { defineEndpoints } from '../core/endpoints'
import { defineTable } from '../core/database'
import { release } from '../database/start/release'

/** By which push client id each member's phone is reached. */
const pushClients = defineTable(() => new Map<number, string>())

export default defineEndpoints({
  userFiring: () => null,

  getNavigationBar: ({ db }) => ({ learningCircle: release(db).learningCircle }),

  getUpgradeInfo: ({ db }) => ({
    iosUpgradeInfo: JSON.stringify({ version: release(db).iosVersion }),
  }),

  saveMemberCid: ({ requireUser, fields, db }) => {
    pushClients(db).set(requireUser().userId, fields.userCid)
  },

  '/member/getAppUpdateAddress': {
    unsigned({ fields, db }) {
      const { versionCode, addresses } = release(db)
      const update = Number(fields.code) < versionCode
      return { update, address: update ? addresses[fields.source === 'I' ? 'I' : 'A'] : '' }
    },
  },
})
