import { toValue, type MaybeRefOrGetter } from 'vue'
import type { ShareSettings } from '@/apis/records/share'
import { getShareSetting } from '@/apis/share'
import { onShow } from '@/navigation'
import { getUserId, onSessionEnd } from '@/store/session'
import { runWhenIdle } from '@/utils/wait'

/** The `type` of all pages for which the server has no settings of their own. */
const GENERAL_TYPE = 1

export interface ShareSettingsOptions {
  /** The server has share settings for each type of page. They supply the texts that a subject lacks. */
  type?: MaybeRefOrGetter<number | string | undefined>
  /** The author of the shared courses, if the share settings depend on it. */
  writerId?: MaybeRefOrGetter<number | string | undefined>
}

/**
 * Loads the server's share settings each time the page is shown. `getSettings` returns an empty record if they haven't
 * loaded. `loadSettings` loads them immediately, and never rejects.
 */
export function useShareSettings({ type, writerId }: ShareSettingsOptions) {
  let settings: ShareSettings = {}

  async function loadSettings() {
    const userId = getUserId()
    const fields = { type: toValue(type) || GENERAL_TYPE, writerId: toValue(writerId) }
    const response = await getShareSetting(fields).catch(() => undefined)
    // The settings contain the id of the user, so they can't be used after a change of user.
    if (response && getUserId() === userId) settings = response
  }

  onShow(() => runWhenIdle(loadSettings)) // the page's own requests go first
  onSessionEnd(() => {
    settings = {} // a tab page stays open for the next user
  })
  return { getSettings: () => settings, loadSettings }
}
