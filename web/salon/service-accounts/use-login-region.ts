import { computed, ref } from 'vue'
import { getCurrentRegion, getProxyCities, setProxyMapping } from '@/core/calls/wechat-accounts'
import type { ShopWechat } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'

const provinceOf = (region: string) => region.split('-')[0]!
const cityOf = (region: string) => region.split('-')[1] ?? ''

/**
 * The region from which an account signs in. WeChat distrusts sign-ins from far away, so they go through a proxy in the
 * shop's region. Each proxy has a number.
 */
export function useLoginRegion() {
  /** "上海市-上海市" */
  const regions = ref<string[]>([])
  const province = ref('')
  const city = ref('')
  const provinces = computed(() => [...new Set(regions.value.map(provinceOf))])
  const cities = computed(() => regions.value.filter(region => provinceOf(region) === province.value).map(cityOf))
  /** The chosen region, and the known proxies by region. */
  let area = ''
  const gates = new Map<string, string>()

  async function load() {
    const here = await getCurrentRegion().then(({ content }) => content ?? '', () => '')
    try {
      const { code, content } = await getProxyCities()
      if (code === 'SUCCESS') regions.value = content ?? []
    } catch {
      message.error('获取地区列表失败')
    }
    const isHere = (name: string) => name.includes(here) || here.includes(name)
    province.value ||= provinces.value.find(isHere) ?? provinces.value[0] ?? ''
    city.value ||= cities.value[0] ?? ''
  }

  /**
   * Requests the proxy for the region. Returns `false` if there is none, or if another region was chosen in the meantime.
   */
  async function findGate() {
    const wanted = area
    if (!wanted) return true
    const gate = contentOf(await setProxyMapping({ proxyCity: wanted }))?.[0]?.proxy_number
    if (!gate || wanted !== area) return false
    gates.set(wanted, gate)
    return true
  }

  /** Returns the proxy for an account: the one it used last, unless another region was chosen. */
  async function gateFor({ loginRegionId }: Partial<ShopWechat>) {
    const known = gates.get(area)
    await load()
    if (known || loginRegionId) return known ?? loginRegionId!
    const ofProvince = regions.value.find(region => region.startsWith(`${province.value}-`))
    area ||= (province.value && city.value ? `${province.value}-${city.value}` : ofProvince) ?? regions.value[0] ?? ''
    if (area && !gates.has(area)) await findGate().catch(() => undefined)
    return gates.get(area) ?? ''
  }

  /** Applies the chosen region. Returns whether there is a new proxy to sign in through. */
  async function choose(newProvince: string, newCity: string) {
    province.value = newProvince
    city.value = newCity
    if (!newProvince || !newCity) return false
    area = `${newProvince}-${newCity}`
    gates.clear()
    return findGate()
  }

  return {
    province, city, provinces, cities, gateFor, findGate,
    chooseProvince: (name: string) =>
      choose(name, cityOf(regions.value.find(region => provinceOf(region) === name) ?? '')),
    chooseCity: (name: string) => choose(province.value, name),
  }
}
