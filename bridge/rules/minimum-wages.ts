/** Yuan a month, as last published: the forms name them, and the local service checks wages against them. */
export const MINIMUM_WAGES = {
  beijing: { city: '北京', wage: 2540, since: '2025-09-01', source: '北京市人力资源和社会保障局' },
  shanghai: { city: '上海', wage: 2740, since: '2025-07-01', source: '上海市人力资源和社会保障局' },
  guangzhou: { city: '广州', wage: 2500, since: '2025-03-01', source: '广东省人民政府' },
  shenzhen: { city: '深圳', wage: 2520, since: '2025-03-01', source: '广东省人民政府' },
};
