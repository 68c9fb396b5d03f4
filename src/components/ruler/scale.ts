/** A ruler's arithmetic. An offset is the px between the scale's beginning and the pointer. */

interface ScaleSettings {
  min: number | string
  max: number | string
  /** A tick is a whole unit; otherwise a tenth. */
  int: boolean
  /** A tick's width in px. */
  single: number
}

export type Start = 'min' | 'max' | 'center' | (string & {}) | number

const TICKS_A_DIVISION = 10

function whole(value: number | string, otherwise: number) {
  const read = Number.parseInt(String(value))
  return Number.isNaN(read) ? otherwise : read
}

export function scaleOf({ int, single, ...given }: ScaleSettings) {
  const min = whole(given.min, 0)
  const max = whole(given.max, 100)
  const middle = (min + max) / 2
  const ticksAUnit = int ? 1 : 10
  const offsetOf = (value: number) => Math.round((value - min) * ticksAUnit * single)

  /** On a tick. Whole values never go below 1: there is no portion of nothing. */
  function valueAt(offset: number): number {
    const value = (min * ticksAUnit + Math.round(offset / single)) / ticksAUnit
    return Math.min(max, Math.max(int ? Math.max(min, 1) : min, value))
  }

  function startOf(active: Start): number {
    const named: Partial<Record<Start, number>> = { min, max, center: middle }
    const wanted = active ? (named[active] ?? Number(active)) : min
    return valueAt(offsetOf(wanted >= min && wanted <= max ? wanted : middle))
  }

  /** One at the beginning and one after each division; a division of whole values counts as `step`. */
  const labels = (step: number) =>
    Array.from(
      { length: Math.floor(((max - min) * ticksAUnit) / TICKS_A_DIVISION) + 1 },
      (_, i) => min + i * (int ? step : 1),
    )

  return { min, max, length: offsetOf(max), offsetOf, valueAt, startOf, labels }
}
