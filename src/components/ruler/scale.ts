/**
 * The arithmetic of `ScaleRuler`. An offset is the distance in px from the start of the ruler to the line that marks
 * the value.
 */

interface ScaleSettings {
  /** `min` and `max` are whole numbers, which may be given as text. */
  min: number | string
  max: number | string
  /** The ticks are 1 apart if this is true, and 0.1 if it is false. */
  hasWholeNumbers: boolean
  /** The distance between two ticks, in px. */
  tickDistance: number
}

/** A number, also as text, or the name of a position. `string & {}` makes editors suggest the three names. */
export type InitialValue = 'min' | 'max' | 'center' | (string & {}) | number

/** Every tenth tick is long and has a label. */
export const TICKS_PER_LABEL = 10

export function createScale(settings: ScaleSettings) {
  const { hasWholeNumbers, tickDistance } = settings
  const min = parseWholeNumber(settings.min, 0)
  const max = parseWholeNumber(settings.max, 100)
  const center = (min + max) / 2
  const ticksPerUnit = hasWholeNumbers ? 1 : 10
  /** A ruler with whole numbers measures food in portions of 10 g. Its value is at least one portion. */
  const minValue = hasWholeNumbers ? Math.max(min, 1) : min

  const getOffset = (value: number) => Math.round((value - min) * ticksPerUnit * tickDistance)

  /** The value of the tick that is nearest to an offset. */
  function getValueAt(offset: number): number {
    // Counted in ticks, because sums of tenths have rounding errors, such as 0.1 + 0.2.
    const ticks = min * ticksPerUnit + Math.round(offset / tickDistance)
    return Math.min(max, Math.max(minValue, ticks / ticksPerUnit))
  }

  function getInitialValue(initialValue: InitialValue): number {
    const value = parseInitialValue(initialValue)
    const isInRange = value >= min && value <= max // False for NaN, too.
    const offset = getOffset(isInRange ? value : center)
    return getValueAt(offset) // Rounded to the nearest tick.
  }

  function parseInitialValue(initialValue: InitialValue): number {
    // The number 0 and an empty text mean that the user hasn't chosen a value yet.
    if (!initialValue || initialValue === 'min') return min
    if (initialValue === 'max') return max
    if (initialValue === 'center') return center
    return Number(initialValue)
  }

  /** The labels of the long ticks, from `min` on. They are `wholeNumberStep` apart, or 1 on a ruler with tenths. */
  function createLabels(wholeNumberStep: number): number[] {
    const count = Math.floor(((max - min) * ticksPerUnit) / TICKS_PER_LABEL) + 1
    const step = hasWholeNumbers ? wholeNumberStep : 1
    return Array.from({ length: count }, (_, index) => min + index * step)
  }

  return { min, max, length: getOffset(max), getOffset, getValueAt, getInitialValue, createLabels }
}

function parseWholeNumber(value: number | string, fallback: number): number {
  const parsed = Number.parseInt(String(value))
  return Number.isNaN(parsed) ? fallback : parsed
}
