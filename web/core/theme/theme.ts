import { reactive } from 'vue'
import { isRecord, parseJson } from '../json'
import type { StorageWrapper } from '../storage'
import { themeEditions, type ThemeEdition } from './editions'
import { inkShade, solidShade } from './shades'

export type EditionChoice = string | { themeVersion?: string }

type Rgb = [number, number, number] | []

const colorNames = ['mainColor', 'minorColor', 'tipColor', 'fontColor'] as const
type ColorName = (typeof colorNames)[number]

interface Fields extends ThemeEdition, Record<ColorName, string>, Record<`${ColorName}RGB`, Rgb> {
  shallowColor: string
  promptColor: string
  requestVersion: string
}

const storageKey = 'qyr_crm_themeColor'

const initial = {
  name: 'Quorvia',
  version: 'qyr',
  requestVersion: '',
  versionMap: 'qyr',
  mainColor: '#FE6C6C',
  normalColor: '#FE6C6C',
  minorColor: '#FEA873',
  shallowColor: '#FEA873',
  tipColor: '#E82742',
  promptColor: '#E82742',
  fontColor: '#333333',
  logo: '',
  previewLogo: '',
  previewLogoImgStyle: {},
  mainColorRGB: [],
  minorColorRGB: [],
  tipColorRGB: [],
  fontColorRGB: [],
} satisfies Fields

export const hex2Rgba = (color: string) => (color ? [1, 3, 5].map(at => parseInt(color.slice(at, at + 2), 16)) : []) as Rgb

const checkKey = (key: string) => Object.hasOwn(themeEditions, key)

const getKey = (edition?: EditionChoice) => (typeof edition === 'string' ? edition : edition?.themeVersion) ?? ''

/** The current edition with its colours and logos. All fields are reactive. */
export function createTheme({ db }: { db: StorageWrapper }) {
  db.keepOnSignOut(storageKey)
  const fields: Fields = reactive({ ...initial })

  function checkLocalColor(): Partial<ThemeEdition> {
    const stored = db.getItem(storageKey)
    const edition = parseJson(stored)
    return isRecord(edition) ? edition : {}
  }

  function initColorRGB() {
    for (const name of colorNames) fields[`${name}RGB`] = hex2Rgba(fields[name])
  }

  function createColorVariables() {
    const parts = colorNames.flatMap(name =>
      ['R', 'G', 'B'].map((part, at) => [`--${name}${part}`, String(fields[`${name}RGB`][at])] as const),
    )
    return [...colorNames.map(name => [`--${name}`, fields[name]] as const), ...parts]
  }

  /**
   * Applies an edition. Fields that the edition doesn't define keep their values. The next start applies the built-in edition with the same
   * `version`, or the one of Quorvia if there is none.
   */
  function initConfig(entry: ThemeEdition) {
    Object.assign(fields, entry)
    fields.mainColor = fields.normalColor
    fields.minorColor = fields.shallowColor
    fields.tipColor = fields.promptColor
    if (entry.requestVersion) fields.version = entry.requestVersion
    initColorRGB()
    const styles = [
      ...createColorVariables(),
      ['--main-ink', inkShade(fields.mainColor)],
      ['--main-solid', solidShade(fields.mainColor)],
      ['--bad', inkShade(fields.tipColor)],
    ] as const
    for (const [name, value] of styles) document.documentElement.style.setProperty(name, value)
    db.setItem(storageKey, JSON.stringify(entry))
  }

  const initColor = (key: string) => initConfig(themeEditions[checkKey(key) ? key : 'qyr']!)

  /** Applies the stored edition. If no edition is stored, or with `force`, applies and stores the given edition. */
  function init(edition?: EditionChoice, force = false) {
    fields.requestVersion = ''
    const stored = checkLocalColor().version ?? ''
    initColor(checkKey(stored) && !force ? stored : getKey(edition))
  }

  init()

  return Object.assign(fields, {
    init,
    getKey,
    checkKey,
    checkLocalColor,
    initColor,
    initConfig,
    initColorRGB,
    hex2Rgba,
    /** Returns the edition's colours as CSS declarations: as one text or, with `asList`, as a list. */
    addStyle: ((asList?: boolean) => {
      const list = createColorVariables().map(([name, value]) => `${name}: ${value}`)
      return asList ? list : `${list.join(';')};`
    }) as { (asList: true): string[]; (asList?: false): string },
    reset: () => init(),
    getMainColor: () => fields.mainColor,
  })
}

export type ThemeService = ReturnType<typeof createTheme>
