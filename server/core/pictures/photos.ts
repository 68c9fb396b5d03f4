/** Pictures that stand for the photos that users have taken. */

import { drawEmoji } from './icons'
import { drawPerson, selectCyclically, SHIRT_COLORS } from './people'
import { createSvg, drawBox, drawCircle, drawShadow, fillCanvas, fillWithGradient, WHITE } from './svg'
import type { Topic } from './topics'

/**
 * Neighbours in this list stand side by side, because `drawFamilyMember` takes consecutive
 * entries. The size is that of the face, and the body scales with it, so smaller numbers make
 * shorter people.
 */
const FAMILY = [
  { face: 'woman-light', size: 92 },
  { face: 'girl-light', size: 74 },
  { face: 'man-light', size: 96 },
  { face: 'boy-light', size: 70 },
  { face: 'old-woman-light', size: 86 },
  { face: 'child-light', size: 68 },
  { face: 'old-man-light', size: 88 },
]
/**
 * The paths of the hills repeat 640 and 480 as literals, so they must change together with these
 * two constants.
 */
const PHOTO_WIDTH = 640
const PHOTO_HEIGHT = 480

/** Where people and objects stand. */
const GROUND_Y = 418

/** Two people at home or three people outdoors, with objects of the topic. */
export function drawPhoto(topic: Topic, variant: number): string {
  // Variants 0, 2, 4 are rooms and 1, 3, 5 are landscapes.
  const isOutdoors = variant % 2 === 1
  // All positions stay left of the large object at x 462.
  const personXs = isOutdoors ? [104, 216, 328] : [170, 282]
  const largeObject = selectCyclically(topic.mainEmoji, variant)
  const smallObject = selectCyclically(topic.smallEmoji, variant)
  // The background covers the whole canvas, so it has to come first. The small object is left out
  // if it is the same emoji as the large one.
  return createSvg(PHOTO_WIDTH, PHOTO_HEIGHT, [
    isOutdoors ? drawLandscape(variant) : drawRoom(variant),
    ...personXs.map((x, index) => drawFamilyMember(variant, index, x)),
    drawShadow({ x: 462, y: 414, width: 116 }),
    drawEmoji(largeObject, { x: 462, y: 350, size: 132 }),
    smallObject === largeObject ? '' : drawEmoji(smallObject, { x: 562, y: 402, size: 62 }),
  ])
}

/**
 * Draws one of the people. The factors make sure that neighboring variants show different people in different colors.
 */
function drawFamilyMember(variant: number, index: number, x: number): string {
  // Variant 3 outdoors gives 6, 7 and 8, which wrap around to 6, 0 and 1: the old man, the woman
  // and the girl.
  const { face, size } = selectCyclically(FAMILY, variant * 2 + index)
  // Steps of 3 through eight colors keep the shirts within one picture different: variant 1 uses
  // 1, 4 and 7.
  const shirtColor = selectCyclically(SHIRT_COLORS, variant + index * 3)
  // The center of the face rises with its size while the body ends at the ground, so everyone
  // stands on one line. A face of 70 is centered at 418 - 94.5 = 323.5.
  const y = GROUND_Y - size * 1.35
  return drawShadow({ x, y: GROUND_Y, width: size * 1.1 }) + drawPerson({ face, shirtColor, x, y, size }, GROUND_Y)
}

/**
 * Only odd variants get here, yet with three entries all are used: variants 1, 3 and 5 select 1, 0
 * and 2.
 */
const SKY_COLORS = [
  { top: '#8fd3f4', bottom: '#e3f6fd' },
  { top: '#ffd9a0', bottom: '#fff3dc' },
  { top: '#a8dcf0', bottom: '#f6efe0' },
]

function drawLandscape(variant: number): string {
  const { top, bottom } = selectCyclically(SKY_COLORS, variant)
  return [
    fillWithGradient(PHOTO_WIDTH, PHOTO_HEIGHT, top, bottom, 'vertical'),
    drawCircle({ x: 540, y: 84, radius: 40, color: '#fff6c9', opacity: 0.95 }),
    drawEmoji('cloud', { x: 330, y: 82, size: 84 }),
    drawEmoji('cloud', { x: 90, y: 120, size: 54 }),
    // Two hills, the distant one first.
    '<path d="M0 300Q150 214 330 286T640 250V480H0Z" fill="#a6d9a0"/>',
    drawEmoji('deciduous-tree', { x: 588, y: 236, size: 130 }),
    drawEmoji('evergreen-tree', { x: 40, y: 262, size: 92 }),
    '<path d="M0 372Q220 322 420 356T640 344V480H0Z" fill="#7fc58a"/>',
  ].join('')
}

/** The upper edge of the floor. */
const FLOOR_Y = 352
/**
 * Even variants 0, 2 and 4 select 0, 2 and 1.
 */
const ROOM_COLORS = [
  { wall: '#fbe9d2', floor: '#e3b98c' },
  { wall: '#dcefe9', floor: '#cfae8a' },
  { wall: '#e6e4f6', floor: '#d9b594' },
]

function drawRoom(variant: number): string {
  const { wall, floor } = selectCyclically(ROOM_COLORS, variant)
  return [
    fillCanvas(PHOTO_WIDTH, PHOTO_HEIGHT, wall),
    drawBox({ x: 0, y: FLOOR_Y, width: PHOTO_WIDTH, height: PHOTO_HEIGHT - FLOOR_Y, color: floor }),
    // A window with two panes.
    drawBox({ x: 396, y: 56, width: 176, height: 140, radius: 10, color: WHITE }),
    '<path d="M406 66h73v120h-73zM489 66h73v120h-73z" fill="#a9def5"/>',
    drawEmoji('framed-picture', { x: 116, y: 120, size: 96 }),
    drawEmoji('potted-plant', { x: 592, y: 316, size: 104 }),
    // A carpet.
    '<ellipse cx="320" cy="424" rx="270" ry="38" fill="#fff" opacity=".45"/>',
  ].join('')
}
