/**
 * Defines which source files the build combines into one file, called a chunk. Without this, each module that several
 * pages use would become a file of its own. A page would then load dozens of small files, which takes a cheap phone
 * longer than a few larger ones.
 *
 * A chunk also contains everything that its modules import, unless an earlier chunk has it. So the order matters.
 */

interface SharedChunk {
  name: string
  /** Files and folders in `src`. */
  paths: string[]
  /** Files and folders within `paths` that don't belong to the chunk. */
  except?: string[]
}

const SUBMISSION_COMPOSABLES = [
  'composables/createNewRowCheck.ts',
  'composables/submission/',
  'composables/textSubmission/',
  'composables/useCancelableTask.ts',
  'composables/useDraft.ts',
  'composables/useLeaveGuard.ts',
  'composables/useSubmission.ts',
  'composables/useTextSubmission.ts',
]

const SHARED_CHUNKS: SharedChunk[] = [
  {
    // What nearly every page uses.
    name: 'shared',
    paths: [
      'components/Avatar.vue',
      'components/Badge.vue',
      'components/Cards.vue',
      'components/EmptyState.vue',
      'components/Popup.vue',
      'components/RequestPage.vue',
      'components/RequestView.vue',
      'components/form/FixedBar.vue',
      'components/form/InfoRow.vue',
      'components/form/RowGroup.vue',
      'components/prompts/Dialog.vue',
      'components/prompts/Overlay.vue',
      'components/tabs/',
      'composables/',
      'platform/keyboard.ts',
      'services/campaign.ts',
      'services/imagePreview.ts',
      'services/leavePage.ts',
      'services/phone.ts',
      'services/studyTime.ts',
      'utils/emoji.ts',
      'utils/html.ts',
      'utils/phone.ts',
      'utils/prices.ts',
      'utils/text.ts',
      'utils/truncate.ts',
      'utils/versions.ts',
    ],
    // `index.ts` imports all composables, so it would bring those for submissions into this chunk.
    except: ['composables/index.ts', ...SUBMISSION_COMPOSABLES],
  },
  // Purchases use these two small modules, but so do other pages, which mustn't load the large chunk for purchases.
  { name: 'version', paths: ['services/update/onlineVersion.ts'] },
  { name: 'paidFlags', paths: ['services/paidFlags.ts'] },
  {
    name: 'player',
    paths: [
      'components/player/GlobalAudio.vue',
      'components/player/PlayButton.vue',
      'components/player/PlayerFooter.vue',
      'components/player/itemPages.ts',
    ],
  },
  { name: 'share', paths: ['services/share/', 'components/share/'] },
  {
    name: 'purchase',
    paths: [
      'components/pay/PayForm.vue',
      'components/pay/PayMethods.vue',
      'components/pay/PaySheet.vue',
      'services/live/contexts.ts',
      'services/live/room.ts',
      'services/live/roomAddress.ts',
      'services/purchase/',
      'services/training/',
    ],
  },
  { name: 'submission', paths: [...SUBMISSION_COMPOSABLES, 'services/attempts.ts'] },
  {
    name: 'formFields',
    paths: [
      'components/form/FormRow.vue',
      'components/form/PickField.vue',
      'components/form/TextField.vue',
      'components/form/TickMark.vue',
      'components/form/choices.ts',
      'components/form/text.ts',
      'components/form/useFormRow.ts',
      'components/form/useTextInput.ts',
    ],
  },
  {
    name: 'list',
    paths: [
      'components/list/MetaLine.vue',
      'components/list/PagedList.vue',
      'components/list/RowCard.vue',
      'components/list/useVirtualRows.ts',
    ],
  },
  { name: 'posts', paths: ['services/posts/', 'components/posts/'] },
]

/** Matches the files in `src/apis` that declare endpoints. `share.ts` belongs to a shared chunk. */
const ENDPOINTS_FILE = /\/src\/apis\/(?!share\.)(\w+)\.ts$/

export const chunks = [
  // Everything that the app needs to start: the bundler gives these modules the tag `$initial`. This chunk comes first,
  // so that the others don't contain any of it.
  { name: 'shell', tags: ['$initial' as const] },
  // Each file with endpoints is a chunk of its own. Without this, the file would become a part of the first chunk that
  // imports it, and a page that only needs the endpoints would load that whole chunk.
  { name: (path: string) => ENDPOINTS_FILE.exec(path)?.[1] ?? null, debugName: 'endpoints' },
  ...SHARED_CHUNKS.map(({ name, paths, except = [] }) => ({
    name,
    test: (modulePath: string) => startsWithAny(modulePath, paths) && !startsWithAny(modulePath, except),
  })),
]

const startsWithAny = (modulePath: string, paths: string[]) => paths.some((path) => modulePath.includes(`/src/${path}`))
