/*
 * Defines UiTextPopulatorOf's Describe apart from its class, for source files that instantiate the
 * template with their own node and component types.
 */
#pragma once

#include "engine/type/type_builder.h"
#include "framework/ui/binding/texts/ui_text_populator_common.h"

namespace Brumbold::Ui {

template <typename TNodeText, typename TComponentPopulator>
void UiTextPopulatorOf<TNodeText, TComponentPopulator>::Describe(
    engine::TypeBuilder<UiTextPopulatorOf>& type) {
  type.template Base<TComponentPopulator>();
  type.Member("textData", &UiTextPopulatorOf::textData_).Private();
}

}  // namespace Brumbold::Ui
