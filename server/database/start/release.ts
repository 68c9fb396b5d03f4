import app from '../../../package.json' with { type: 'json' }
import { defineTable } from '../../core/database'

/** What the platform's staff have configured for the current release of the app. Tests change it. */
export const getAppRelease = defineTable(() => ({
  /** The app has a tab for the learning circle. */
  hasLearningCircle: true,
  /**
   * The version in the App Store. iPhones with this version pay with coins, and those with any other version with
   * money.
   */
  iosVersion: process.env.IOS_VERSION || app.version,
  /** Android apps with a lower version code offer an update. */
  versionCode: 578,
  downloadUrls: { A: 'https://download.velmora.example/velmora.apk', I: 'https://store.velmora.example/app/velmora' },
}))
