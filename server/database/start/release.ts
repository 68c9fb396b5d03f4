import app from '../../../package.json' with { type: 'json' }
import { defineTable } from '../../core/database'

/** What the platform's staff have configured for the current release of the app. Tests change it. */
export const getAppRelease = defineTable(() => ({
  /** Whether the app has a tab for the learning circle. */
  hasLearningCircle: true,
  /**
   * The version in the App Store. iPhones with this version pay with coins, and those with any other version pay with
   * money. By default it is the version of this app, so an iPhone's user agent pays with coins.
   */
  iosVersion: process.env.IOS_VERSION || app.version,
  /** The latest version. Apps with a lower version code offer an update. */
  versionCode: 578,
  downloadUrls: {
    android: 'https://download.velmora.example/velmora.apk',
    ios: 'https://store.velmora.example/app/velmora',
  },
}))
