import { HONG_KONG, MAINLAND_PLACES } from '../../../support/values/places.ts';

/** Whose law a question is about. */
export type Place = 'mainland' | 'hongkong' | 'elsewhere';

const HONG_KONG_WORDS = new RegExp(
  `${HONG_KONG}|hk|港府|港[币纸元]|利得税|薪俸税|强积金|强制性公积金|mpf|遣散费|长期服务金|雇佣条例|商业登记证|差饷|打工仔|物业税|雇主报税表|周年申报表|nar1|bir\\d|劳资审裁|小额钱债`,
);
const ELSEWHERE =
  /(澳门|台湾|台北|高雄|美国|英国|日本|韩国|新加坡|马来西亚|泰国|越南|印尼|印度|菲律宾|柬埔寨|澳洲|澳大利亚|新西兰|加拿大|德国|法国|意大利|西班牙|俄罗斯|迪拜|阿联酋|沙特|巴西|墨西哥|爱尔兰|瑞士|荷兰|欧盟|欧洲|开曼|bvi|国外|海外|境外)/;
const MAINLAND = new RegExp(`内地|大陆|国内|境内|中国(?!香港|澳门|台湾)|${MAINLAND_PLACES}`);

/** 我是香港人，在深圳上班: where one works decides. */
const ORIGIN = /(?:香港|澳门|台湾|外国)(?:人|身份|居民|籍|员工|雇员|同事|老板)|港籍|台胞/g;

/** Told by its places and by words that only one law has; nothing when neither is there. */
export function placesIn(typed: string): { places: Place[]; name?: string } {
  const text = MAINLAND.test(typed) ? typed.replace(ORIGIN, '') : typed;
  const name = ELSEWHERE.exec(text)?.[1];
  const places: Place[] = [];
  if (HONG_KONG_WORDS.test(text)) places.push('hongkong');
  if (name) places.push('elsewhere');
  if (MAINLAND.test(text)) places.push('mainland');
  return { places, ...(name && { name }) };
}
