import type { LaunchEventTicket } from '@/apis/records/releaseEvent'
import { issueReleaseEventTicket, remakeReleaseEventTicket } from '@/apis/releaseEvent'
import { chooseMediaSource } from '@/components/form/media/mediaSource'
import { pickPhoto } from '@/components/form/media/pickPhoto'
import { useAction, useDraft, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { uploadToObjectStore } from '@/services/uploads'
import { rethrowWithMessage } from './errorMessages'
import {
  hasTicket,
  isReleaseEventProfileUnchanged as hasTicketWithProfile,
  trimProfile,
  type EventParams,
  type Profile,
} from './flow'

interface ProfileOptions {
  eventParams: EventParams
  /** Loads the latest entry from the server. It contains the ticket, if the user has one. */
  loadEntry(): Promise<LaunchEventTicket>
  /** Called after the server has saved the profile on the ticket. */
  onSaved(newEntry: LaunchEventTicket): void
}

/** The second step to the ticket: the user chooses the name and the avatar that it shows. */
export function useTicketProfile({ eventParams, loadEntry, onSaved }: ProfileOptions) {
  const {
    content: profile,
    mergeServerDraft: mergeStoredProfile,
    markSaved,
  } = useDraft<Profile>(
    () => `releaseEvent:${eventParams.eventId}:profile`,
    () => ({ displayName: '', avatarUrl: '' }),
  )

  const uploadAvatar = useAction(async (file: { path: string }) => {
    const showLoading = true
    const upload = uploadToObjectStore(file, showLoading, 'release-event-avatar')
    const { data: avatarUrl } = await upload.catch(rethrowWithMessage('头像上传失败，请重试'))
    profile.value.avatarUrl = avatarUrl
  })

  const chooseSource = useAction(() => chooseMediaSource())
  /**
   * Lets the user pick a photo, and uploads it. This isn't an action, because it would stay locked on phones that never
   * report that the user has closed the photo picker.
   */
  async function chooseAvatar() {
    const source = await chooseSource()
    if (!source) return
    const file = await pickPhoto(source)
    if (file) await uploadAvatar(file)
  }

  const submitProfile = useSubmission<Profile, LaunchEventTicket | undefined>({
    isSafeToResend: true, // The server replaces the earlier profile.
    /** Resolves with the entry if there is nothing to save, because the ticket already shows this profile. */
    async send(newProfile, signal) {
      // The entry on the page may be older than the ticket, for example if the response to an earlier submission was
      // lost. Without this request, the user could then get a second ticket.
      const latestEntry = await loadEntry().catch(rethrowWithMessage('入场券加载失败，请重试'))
      if (hasTicketWithProfile(latestEntry, newProfile)) return latestEntry
      const saveTicket = hasTicket(latestEntry) ? remakeReleaseEventTicket : issueReleaseEventTicket
      await saveTicket({ ...eventParams, ...newProfile }, { signal })
      return undefined
    },
    lostResponseCheck: {
      wasReceived: async (newProfile) => hasTicketWithProfile(await loadEntry(), newProfile),
    },
    async onSuccess(newProfile, unchangedEntry) {
      markSaved(newProfile)
      const loadNewEntry = () => loadEntry().catch(rethrowWithMessage('入场券资料已保存，但入场券加载失败，请重试'))
      onSaved(unchangedEntry ?? (await loadNewEntry()))
    },
  })

  /** Saves the profile. The server then issues a ticket, or changes the one that the user has. */
  async function saveProfile() {
    const newProfile = trimProfile(profile.value)
    if (!newProfile.avatarUrl) toast('请上传头像')
    else if (!newProfile.displayName) toast('请输入姓名')
    else await submitProfile(newProfile)
  }

  return {
    profile,
    chooseAvatar,
    saveProfile,
    isSaving: submitProfile.isLocked,
    /** Shows the profile that the server has stored, unless the user has changed it since. */
    showStoredProfile: (newEntry: LaunchEventTicket) => mergeStoredProfile(trimProfile(newEntry)),
  }
}
