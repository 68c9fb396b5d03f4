import app from '../../../package.json' with { type: 'json' }
import { defineTable } from '../../core/database'

/** What the server tells an app that starts; tests set it otherwise. */
export const release = defineTable(() => ({
  learningCircle: true,
  iosVersion: process.env.IOS_VERSION || app.version,
  /** Apps of a lower version code are offered the update. */
  versionCode: 578,
  addresses: { A: 'https://download.velmora.example/velmora.apk', I: 'https://store.velmora.example/app/velmora' },
}))
