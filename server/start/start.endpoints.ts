import { family } from '../core/family'
import { slice } from '../core/world'
import { release } from '../world/start/release'

/** By which push client id each member's phone is reached. */
const pushClients = slice(() => new Map<number, string>())

export default family({
  userFiring: () => null,

  getNavigationBar: ({ world }) => ({ learningCircle: release(world).learningCircle }),

  getUpgradeInfo: ({ world }) => ({
    iosUpgradeInfo: JSON.stringify({ version: release(world).iosVersion }),
  }),

  saveMemberCid: ({ me, fields, world }) => {
    pushClients(world).set(me().userId, fields.userCid)
  },

  '/member/getAppUpdateAddress': {
    unsigned({ fields, world }) {
      const { versionCode, addresses } = release(world)
      const update = Number(fields.code) < versionCode
      return { update, address: update ? addresses[fields.source === 'I' ? 'I' : 'A'] : '' }
    },
  },
})
