import { toRecord } from '@/components/web/messages'

/** Each reason with the words that identify it in an error message. The first match counts. */
const ERROR_REASONS: Array<[reason: string, pattern: RegExp]> = [
  ['missing_url', /empty playback url/i],
  ['timeout', /timeout|timed? out|超时/i],
  ['network', /network|connection|网络|连接/i],
  ['decoder', /decode|demux|codec|解码/i],
  ['authorization', /expired|forbidden|unauthorized|过期|拒绝访问/i],
]

/** Only the beginning of a long message is searched. */
const MAX_TEXT_LENGTH = 1024

/**
 * Extracts the reason and the codes of an error or of a player's error event. Players use different names for the same
 * fields, and may put them into a `detail`: `{ errCode, errMsg }` and `{ detail: { code, message } }` both occur.
 */
export function classifyLiveReplayError(error: unknown) {
  const errorFields = toRecord(error) ?? {}
  const detail = errorFields.detail ?? error // Without a `detail`, both are the same.
  const detailFields = toRecord(detail) ?? {}

  const texts = [detail, detailFields.errMsg, detailFields.message, errorFields.errMsg, errorFields.message]
  const text = texts.filter((value) => typeof value === 'string').join(' ')
  const searchedText = text.slice(0, MAX_TEXT_LENGTH)
  const matchingReason = ERROR_REASONS.find(([, pattern]) => pattern.test(searchedText))

  // Android's own player calls its error codes "what" and "extra".
  const { errCode, code, what, extra } = detailFields
  const possibleCodes = [errCode, code, what, errorFields.errCode, errorFields.code]
  return {
    reason: matchingReason?.[0] ?? 'unknown',
    code: possibleCodes.map(parseIfInteger).find(isInt32),
    extra: isInt32(extra) ? extra : undefined,
  }
}

/** Converts the text of an integer, and leaves all other values as they are. */
const parseIfInteger = (value: unknown) =>
  typeof value === 'string' && /^-?\d{1,10}$/.test(value) ? Number(value) : value

const isInt32 = (value: unknown): value is number => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31
